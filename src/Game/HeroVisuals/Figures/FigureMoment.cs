namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>What a figure shows in one frame. Progress runs from 0 to 1, and is -1 while there is nothing to show.</summary>
internal struct FigureMoment
{
    public float Delta;
    public float Time;

    /// <summary>Where the legs are in their swing, in radians.</summary>
    public float Stride;

    /// <summary>0 stands, 1 runs.</summary>
    public float Movement;

    /// <summary>-1 to the left, 1 to the right.</summary>
    public float Turn;

    public float Attack;

    /// <summary>The part of the attack after which the blow lands.</summary>
    public float Contact;

    /// <summary>1 to 3.</summary>
    public int AttackVariant;

    public float Dash;
    public float Skill;
    public bool IsGuarding;
    public bool IsReviving;

    /// <summary>How hard the hero is being pushed right now, and where to.</summary>
    public Vector3 Hit;

    /// <summary>0 stands, 1 lies.</summary>
    public float Downed;
}
