/*
 * Lays out a grid in which glows can be compared: for each colour a row of five solid cubes of
 * rising strength, one see-through disc and a line of particle squares. Created builds cubes and
 * discs as bodies of the scene, while Pieces writes its squares in Write. Both go through Colors,
 * so a colour added there gives a new row in both.
 */
namespace Pellwicks.Tovrin.Gallery;

/// <summary>Light of every strength in the game's colours, solid and see-through, and the shapes that particles are made of.</summary>
public sealed class GlowsPage : Page
{
    private static readonly Color[] Colors = [new(0.22f, 0.78f, 1f), new(0.68f, 0.25f, 1f), new(1f, 0.42f, 0.12f), new(1f, 0.86f, 0.28f)];

    protected override void Created()
    {
        Look(new(0, 6.5f, -8f), new(0, 0.3f, -0.3f), 50f);
        Daylight();
        for (var row = 0; row < Colors.Length; row++)
        {
            for (var i = 0; i < 5; i++)
            {
                var cube = Body(Primitive.Cube, new(-4.6f + i * 0.8f, 0.35f, 2f - row * 1.2f), Color.White, "Shard");
                cube.Owner.LocalScale = new(0.3f, 0.7f, 0.3f);
                cube.Rotation = Rotations.Euler(12, 30 * i, 8);
                // The shift doubles the strength from cube to cube: 0.35, 0.7, 1.4, 2.8 and 5.6.
                Glow(cube, Colors[row], 0.35f * (1 << i));
            }

            var disc = Body(Primitive.Cylinder, new(0.6f, 0.05f + row * 0.01f, 2f - row * 1.2f), Color.White, "Disc");
            disc.Owner.LocalScale = new(1.1f, 0.01f, 1.1f);
            Glow(disc, Colors[row].WithAlpha(0.4f), 0.8f);
            disc.Material.Queue = RenderQueue.Transparent;
        }

        var pieces = Scene.Create<Pieces>("Pieces");
        pieces.Position = new(2f, 0.5f, 2f);
    }

    /// <summary>One piece of each shape and colour, written as a particle system writes its own.</summary>
    private sealed class Pieces : EffectRenderer
    {
        public override Bounds Bounds => new(Position + new Vector3(2, 0, -2), new(8));

        public override void Write(EffectMesh mesh, in EffectView view)
        {
            // The rows step by -1.2 in z as in Created, and Pieces stands at z 2, so squares,
            // cubes and disc of one colour are level.
            for (var row = 0; row < Colors.Length; row++)
                for (var shape = EffectShape.Glow; shape <= EffectShape.Spark; shape++)
                    mesh.AddSquare(Position + new Vector3((int)shape * 0.85f - 0.8f, 0, row * -1.2f), 0.42f, 0f, shape,
                        (Colors[row].ToLinear() * 1.6f).WithAlpha(1f), glow: shape == EffectShape.Smoke ? 0f : 0.7f, view);
        }
    }
}
