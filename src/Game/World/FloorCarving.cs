namespace Pellwicks.Tovrin.World;

/// <summary>The pattern that is cut into a piece of the temple's floor. The numbers are those that Masonry.glsl knows.</summary>
public enum FloorCarving { Paving, Slab, Strip, Medallion }
