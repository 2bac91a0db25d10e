namespace Pellwicks.Tovrin.World;

/// <summary>The materials that the game's looks are copied from. Nobody writes to them.</summary>
public static class MaterialTemplates
{
    /// <summary>Scenery, markers and effects.</summary>
    public static readonly Material MobileTint = new(Shader.Tint) { Name = "TovrinMobileTint" };

    /// <summary>The parts of enemy bodies.</summary>
    public static readonly Material EnemyToonPart = new(Shader.Toon) { Name = "TovrinEnemyToonPart" };

    /// <summary>The marks of a room's goal.</summary>
    public static readonly Material Objective = new(Shader.Unlit) { Name = "TovrinObjective" };

    /// <summary>Worn by every contact shadow as it is.</summary>
    public static readonly Material ContactShadow = new(Shader.ContactShadow) { Name = "TovrinContactShadow" };

    /// <summary>Worn by every warning on the ground, which lays its own colour, progress and shape over it.</summary>
    public static readonly Material Telegraph = new(Shader.Telegraph) { Name = "TovrinTelegraph" };

    /// <summary>The rift around the temple.</summary>
    public static readonly Material TempleSky = new(Shader.Rift) { Name = "TovrinTempleSky" };
}
