/*
 * Recolours clothes whose colours sit in the mesh: Apply swaps a renderer's mesh for a dyed copy,
 * which Dye makes once for each mesh, role and palette and which later figures share.
 */
using System.Collections.Concurrent;

namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>Clothes that carry their own colours, in every palette. No tint of a material could move those colours toward another.</summary>
internal static class PellwickDye
{
    private static readonly ConcurrentDictionary<(Mesh Clothes, HeroRoleId Role, PellwickCosmeticId Cosmetic), Mesh> Dyed = new();

    public static void Apply(MeshRenderer clothes, HeroRoleDefinition role, PellwickCosmeticId cosmetic)
    {
        // Call this while the renderer wears its undyed mesh: the current mesh is the key, so a
        // second call would dye the dyed copy again.
        if (cosmetic != PellwickCosmeticId.Origin)
            clothes.Mesh = Dyed.GetOrAdd((clothes.Mesh!, role.Id, cosmetic),
                static pot => Dye(pot.Clothes, HeroRoleCatalog.Get(pot.Role), pot.Cosmetic));
    }

    private static Mesh Dye(Mesh clothes, HeroRoleDefinition role, PellwickCosmeticId cosmetic)
    {
        // Works on a copy, since the source mesh is shared by figures in other palettes.
        var colors = clothes.Colors.ToArray();
        foreach (ref var color in colors.AsSpan())
            color = PellwickCosmeticCatalog.Tint(color, role, cosmetic);
        var dyed = new Mesh($"{clothes.Name}, {cosmetic}")
        {
            Vertices = clothes.Vertices, Normals = clothes.Normals, Uvs = clothes.Uvs, Bones = clothes.Bones, Colors = colors,
        };
        for (var slot = 0; slot < clothes.SlotCount; slot++)
            dyed.SetTriangles(slot, clothes.TrianglesOf(slot));
        return dyed;
    }
}
