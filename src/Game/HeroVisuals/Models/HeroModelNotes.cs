namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>What the data file beside a hero's model says about it. Texts name nodes of the model; anything may be left out.</summary>
public sealed record HeroModelNotes
{
    /// <param name="Height">The part of the picture's height from which on the level is shown.</param>
    public sealed record Detail(float Height, string[] Renderers);

    public float[]? Position { get; init; }
    public float[]? Turn { get; init; }
    public float[]? Scale { get; init; }
    public bool Prototype { get; init; }
    public string? Ground { get; init; }
    public string? Center { get; init; }
    public string? Hit { get; init; }
    public string? Head { get; init; }
    public string? LeftHand { get; init; }
    public string? RightHand { get; init; }
    public string? LeftFoot { get; init; }
    public string? RightFoot { get; init; }
    public string? LeftWeaponTip { get; init; }
    public string? RightWeaponTip { get; init; }
    public HeroSkeleton.Names? Bones { get; init; }
    public StridingLegs.Steps? Steps { get; init; }
    public NoxStaffGrip.Names? Grip { get; init; }
    public NoxCollarConnection.Names? Collar { get; init; }

    /// <summary>The joints of scarves and hems, parents first.</summary>
    public string[]? Cloth { get; init; }

    /// <summary>The finest first.</summary>
    public Detail[]? Details { get; init; }
}
