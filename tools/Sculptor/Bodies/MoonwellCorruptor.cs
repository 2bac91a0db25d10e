/*
 * Builds a floating, robed creature from simple solids, each given a colour and the joints that
 * carry it. The rig fixes where the joints stand, and Shape lays the solids out in the same
 * coordinates, so a joint and the solids around it have to be moved together. Names tie the rest
 * together: solids and sockets name joints, and the notes name the socket from which attacks
 * start. The attack and skill motions are shared ones from Moves.
 */
using static Pellwicks.Tovrin.Sculptor.Cracks;
using static Pellwicks.Tovrin.Sculptor.Forms;

namespace Pellwicks.Tovrin.Sculptor.Bodies;

/// <summary>A drowned priest under a broken moon, in a robe that still drips.</summary>
public sealed class MoonwellCorruptor : Creature
{
    private static readonly Color Robe = new(0.16f, 0.19f, 0.21f);
    private static readonly Color Well = new(0.23f, 0.3f, 0.29f);
    private static readonly Color Moon = new(0.08f, 0.78f, 0.44f);
    private static readonly Color Bone = new(0.62f, 0.68f, 0.62f);

    public override Temper Temper => new(Weight: 0.6f, Floats: true, DeathSeconds: 0.76f, HasPhases: true);
    /// <summary>
    /// Arm R is the socket that Shape adds on the right hand, not a joint, so the two spellings
    /// must stay the same.
    /// </summary>
    public override Notes Notes => new("Rift", Center: "Chest", AttackOrigin: "Arm R");

    /// <summary>
    /// Only the right limbs are placed here; the left hand that Shape names is not listed.
    /// </summary>
    protected override Rig Rig { get; } = Rig.OfCreature()
        .Put("Hips", 0f, 0.86f, 0f).Put("Spine", 0f, 1.06f, 0f).Put("Chest", 0f, 1.3f, 0.02f).Put("Neck", 0f, 1.56f, 0.1f)
            .Put("Head", 0f, 1.66f, 0.16f)
        .Put("Shoulder R", 0.34f, 1.46f, 0.02f).Put("Elbow R", 0.68f, 1.2f, 0.02f).Put("Hand R", 0.82f, 0.86f, 0.26f)
        .Put("Hip R", 0.14f, 0.82f, 0f).Put("Knee R", 0.14f, 0.46f, 0f).Put("Foot R", 0.14f, 0.12f, 0f)
        .Put("Tail", 0f, 0.6f, -0.02f).Put("Tail Tip", 0f, 0.28f, -0.04f);

    protected override void Shape(Sculpture body)
    {
        // Rings from the hem up: centre first, then the half widths. The robe narrows from 0.46 at
        // the hem to 0.24 at the waist and widens again at the shoulders. It is kept in a local
        // because the cracks are cut along it.
        var trunk = Loft(11, new(0f, 0.1f, -0.06f, 0.46f, 0.42f), new(0f, 0.36f, -0.03f, 0.38f, 0.35f), new(0f, 0.72f, 0f, 0.27f, 0.25f),
            new(0f, 1f, 0f, 0.24f, 0.2f), new(0f, 1.24f, 0.02f, 0.32f, 0.23f), new(0f, 1.46f, 0.04f, 0.34f, 0.2f), new(0f, 1.6f, 0.1f, 0.13f, 0.12f));
        body.Add(trunk, Robe, "Tail Tip", "Tail", "Hips", "Spine", "Chest");
        // Runs down the front, and the next one down the back. Both name the same joints as the
        // robe, so they bend with it.
        body.AddGlowPair(Crack(trunk, 0.024f, new(0.2f, 1.42f, 0.24f), new(0.08f, 0.56f, 0.34f)), Moon, "Tail Tip", "Tail", "Hips", "Spine", "Chest");
        body.AddGlowPair(Crack(trunk, 0.024f, new(0.2f, 1.3f, -0.24f), new(0.08f, 0.56f, -0.34f)), Moon, "Tail Tip",
            "Tail", "Hips", "Spine", "Chest");
        // One tatter every 40 degrees. Odd ones end 0.07 higher, but as nine is odd, the first and
        // the last are neighbours of the same colour and length.
        for (var i = 0; i < 9; i++) // its torn hem
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / 9f);
            body.Add(Horn(0.19f, new(0.38f * cos, 0.42f, 0.34f * sin), new(0.56f * cos, 0.2f, 0.52f * sin),
                new(0.72f * cos, 0.02f + 0.07f * (i % 2), 0.68f * sin - 0.08f),
                sides: 4, flatness: 0.4f), i % 2 == 0 ? Well : Robe, "Tail", "Tail Tip");
        }

        body.AddPair(Horn(0.2f, new(0.16f, 1.56f, -0.02f), new(0.52f, 1.58f, -0.04f), new(0.62f, 1.22f, -0.14f), flatness: 0.5f),
            Well, "Chest", "Shoulder R");

        // The moon has lost a piece.
        body.AddGlow(Bow(new(0f, 1.84f, -0.26f), 0.66f, 0.17f, -246f, 34f, steps: 14), Moon, "Chest");
        // The arc covers 280 degrees, from -246 to 34, which leaves 80 open. Counted from the x
        // axis this shard lies at about 46 to 64 degrees, in the opening and a little outside the
        // radius of 0.66.
        body.AddGlow(Crystal(0.07f, new(0.5f, 2.36f, -0.26f), new(0.34f, 2.54f, -0.26f), 4), Moon, "Chest");

        // The last ring has no width, which closes the hood in a point.
        body.Add(Loft(9, new(0f, 1.5f, 0.08f, 0.16f, 0.15f), new(0f, 1.66f, 0.12f, 0.25f, 0.25f),
            new(0f, 1.86f, 0.08f, 0.22f, 0.24f), new(0f, 2.02f, -0.04f, 0f, 0f)),
            Robe, "Head");
        // The outline is drawn flat around zero, then moved in front of the hood and tilted by 8
        // degrees.
        body.Add(Moved(Plate(0.14f, new(0f, 0f), new(-0.17f, 0.16f), new(0.02f, 0.1f), new(0.19f, 0.2f),
            new(0.15f, -0.1f), new(0.02f, -0.34f), new(-0.12f, -0.12f)),
            new(0f, 1.7f, 0.35f), new(0f, 0f, -8f)), Bone, "Head");
        // A single eye, off the middle, and set further forward than the mask at 0.35 so that it
        // is not buried in it.
        body.AddGlow(Ball(new(0.06f, 1.73f, 0.42f), new(0.062f, 0.062f, 0.04f), 7, 4), Moon, "Head");

        // The middle ring sits exactly on Elbow R, so the sleeve folds where the joint turns.
        body.AddPair(Loft(7, new(0.26f, 1.48f, 0.02f, 0.11f, 0.11f), new(0.5f, 1.36f, 0.02f, 0.075f, 0.075f), new(0.68f, 1.2f, 0.02f, 0.06f, 0.06f),
            new(0.77f, 1f, 0.16f, 0.075f, 0.075f), new(0.82f, 0.84f, 0.28f, 0.06f, 0.05f)), Well, "Shoulder R", "Elbow R", "Hand R");
        // The fingers start 0.04 apart, spread to 0.1 at the bend and close to 0.08 at the tips.
        for (var finger = -1; finger <= 1; finger++)
            body.AddGlowPair(Horn(0.038f, new(0.82f + 0.04f * finger, 0.84f, 0.29f), new(0.86f + 0.1f * finger, 0.76f, 0.5f),
                new(0.82f + 0.08f * finger, 0.48f, 0.52f), sides: 4),
                Moon, "Hand R");

        // A separate piece carried by the chest, so that it can move apart from the body. Its
        // shards are laid out around zero, not at body height.
        body.Loose("Corrupted Moon Halo Orbit", "Chest", new(0f, 1.2f, 0f), Moon,
            [.. Enumerable.Range(0, 5).Select(i =>
            {
                // Five shards, 72 degrees apart, with odd ones 0.2 higher. The first and the last
                // are neighbours at the same height.
                var (sin, cos) = MathF.SinCos(i * MathF.Tau / 5f);
                // Both end rings have no width, so each shard is pointed above and below, and 0.26
                // tall.
                return Loft(6, new(1.04f * cos, i % 2 * 0.2f - 0.09f, 1.04f * sin, 0f, 0f),
                    new(1.04f * cos, i % 2 * 0.2f - 0.02f, 1.04f * sin, 0.075f, 0.075f),
                    new(1.04f * cos, i % 2 * 0.2f + 0.17f, 1.04f * sin, 0f, 0f));
            })]);
        // Close to where the middle finger bends.
        body.Socket("Arm R", "Hand R", new(0.84f, 0.72f, 0.5f));
        body.Socket("Arm L", "Hand L", new(-0.84f, 0.72f, 0.5f));
    }

    protected override void Attack(Pose pose, float t) => Moves.Sweep(pose, t);

    protected override void Skill(Pose pose, float t) => Moves.Conjure(pose, t);
}
