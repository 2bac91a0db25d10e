/*
 * Turns a Stance into joint rotations on a Pose. Apply works through trunk, arms, legs and cloth;
 * the helpers find each rotation in the hero's space and hand it to Face, which remembers it in
 * world and writes it to the pose relative to the parent joint. A parent must therefore be faced
 * before its children. Arms and legs go through Bend, which solves two bones from where the hand
 * or the ankle should be. Tumble and Travel come last, on the pelvis alone.
 */
namespace Pellwicks.Tovrin.Sculptor.Heroes;

/// <summary>Finds the rotation of every joint for a stance.</summary>
public sealed class Poser(Hero hero)
{
    private const float ElbowFlare = 0.7f; // outward, for each part downward
    /// <summary>
    /// In full wind, cloth of lightness 1 lifts 84 degrees, nearly level; at 0.62 it lifts only 52.
    /// </summary>
    private const float StreamingLift = 84f, WrapDegrees = 100f;

    private readonly Rig rig = hero.Rig;
    private readonly Dictionary<string, Quaternion> world = [];
    private Pose pose = null!;

    /// <param name="ripple">Counts the waves that have run down the cloth.</param>
    public void Apply(Pose target, in Stance stance, float ripple)
    {
        pose = target;
        world.Clear();
        world["root"] = Quaternion.Identity;
        // PoseLeg hands the pose to the rig to find where the thigh begins, so shift and trunk
        // must be set before the legs.
        pose.Shift = stance.Shift;
        var hips = Rotations.Euler(stance.Hips);
        Face("pelvis", hips);
        Face("spine", hips * Rotations.Euler(stance.Chest * 0.45f));
        Face("chest", hips * Rotations.Euler(stance.Chest));
        Face("neck", Rotations.Slerp(world["chest"], Rotations.Euler(stance.Head), 0.4f));
        Face("head", Rotations.Euler(stance.Head));
        PoseArm("l", -1f, stance.Left, hero.Holds.Left);
        PoseArm("r", 1f, stance.Right, hero.Holds.Right);
        PoseLeg("l", -1f, stance.LeftFoot);
        PoseLeg("r", 1f, stance.RightFoot);
        for (var i = 0; i < hero.Cloths.Count; i++)
            PoseCloth(hero.Cloths[i], stance, ripple + 0.27f * i);

        var tumble = Rotations.Euler(stance.Tumble);
        // The other joints are stored against their parents, so turning the pelvis carries the
        // whole figure along.
        pose.Set("pelvis", tumble * hips);
        // The pelvis swings about the ground point, and the result is stored as its way from the
        // rest place. A pelvis 1 m up, tumbled 90 degrees forward, gets a shift of (0, -1, 1).
        pose.Shift = Vector3.Transform(rig["pelvis"] + stance.Shift, tumble) + stance.Travel - rig["pelvis"];
    }

    private void Face(string joint, Quaternion rotation)
    {
        world[joint] = rotation;
        pose.Set(joint, Quaternion.Normalize(Quaternion.Inverse(world[rig.Joints[rig.IndexOf(joint)].Parent!]) * rotation));
    }

    private void PoseArm(string name, float side, in Arm arm, bool holds)
    {
        string upper = "upperarm_" + name, lower = "lowerarm_" + name, hand = "hand_" + name;
        var frame = Rotations.Euler(arm.Down, arm.Out * side, 0f);
        var way = Vector3.Transform(Vectors.Forward, frame) * (arm.Reach * Vector3.Distance(rig[upper], rig[hand]));
        Bend(upper, lower, hand, way, Vector3.Transform(new(ElbowFlare * side, -1f, 0f), frame), jointLeads: false);
        // A grip is a turn against the world, not the forearm. An empty hand ignores it and copies
        // the forearm, which Bend must have faced already.
        Face(hand, holds ? Rotations.Euler(side < 0f ? Stance.Flip(arm.Grip) : arm.Grip) : world[lower]);
    }

    private void PoseLeg(string name, float side, in Foot foot)
    {
        string thigh = "thigh_" + name, ankle = "foot_" + name;
        var (heading, turn) = (Rotations.Euler(0f, foot.Splay * side, 0f), Rotations.Euler(foot.Heel, foot.Splay * side, 0f));
        var place = new Vector3(foot.Out * side, foot.Up, foot.Ahead) + Vector3.Transform(hero.Build.Foot.AnkleAt(foot.Heel), heading);
        var way = place - rig.Carry(rig[thigh], thigh, pose);
        var hinge = Vector3.Transform(Vectors.Right, heading);
        // With the way straight down and the hinge to the right, the cross product points ahead,
        // so the knee bends forward and follows the splay.
        Bend(thigh, "calf_" + name, ankle, way, Vector3.Cross(way, hinge), jointLeads: true);
        Face(ankle, turn);
    }

    /// <summary>Bends a limb that hangs straight at rest until it spans a way.</summary>
    /// <param name="toward">Where the knee or the elbow points.</param>
    /// <param name="jointLeads">A knee is on the limb's front, an elbow on its back.</param>
    private void Bend(string upper, string lower, string end, Vector3 way, Vector3 toward, bool jointLeads)
    {
        float first = Vector3.Distance(rig[upper], rig[lower]), second = Vector3.Distance(rig[lower], rig[end]);
        // A target out of reach keeps its direction, but the limb stops short of it, a little
        // bent.
        var length = Math.Clamp(way.Length(), MathF.Abs(first - second) + 0.05f, (first + second) * 0.998f);
        var axis = way.Normalized();
        var outward = (toward - axis * Vector3.Dot(toward, axis)).Normalized();
        // By the law of cosines, two bones of 0.5 over a length of 0.8 put the joint 0.4 along the
        // axis and 0.3 beside it.
        var along = (length * length + first * first - second * second) / (2f * length);
        var joint = axis * along + outward * MathF.Sqrt(MathF.Max(first * first - along * along, 0f));
        // The changed sign gives elbow and knee the same hinge when the limb hangs straight, so
        // both keep their rest attitude.
        var hinge = Vector3.Cross(-axis, jointLeads ? outward : -outward);
        Aim(upper, joint);
        Aim(lower, axis * length - joint);

        void Aim(string bone, Vector3 direction) => Face(bone, Rotations.Look(Vector3.Cross(hinge, -direction), -direction));
    }

    /// <summary>Cloth rests on a bowed back, lifts with the wind, and waves more toward its end.</summary>
    private void PoseCloth(Cloth cloth, in Stance stance, float ripple)
    {
        var trunk = cloth.Holder == "pelvis" ? stance.Hips : stance.Hips + stance.Chest;
        var resting = MathF.Max(trunk.X, 0f);
        // A trunk bowed by 20 degrees, lightness 1 and a wind of 0.42 give 20 + 64 * 0.42 = 47
        // degrees.
        var lift = float.Lerp(resting, MathF.Max(StreamingLift * cloth.Lightness, resting), stance.Wind);
        for (var i = 0; i < cloth.Joints.Length; i++)
        {
            var far = (float)i / Math.Max(cloth.Joints.Length - 1, 1);
            var swing = (3f + 15f * far) * cloth.Lightness * (0.35f + 0.9f * stance.Wind);
            // Each joint lags a fifth of a wave behind the one above, so the wave runs downward.
            // Adding a whole number to ripple gives the same pose.
            var (wave, sway) = MathF.SinCos(MathF.Tau * (ripple - 0.2f * i));
            Face(cloth.Joints[i], Rotations.Euler(0f, trunk.Y * (1f - 0.5f * far), 0f) * Rotations.Euler(
                lift + swing * wave - WrapDegrees * stance.Wrap * far, 0f,
                (stance.Drift * cloth.Lightness + cloth.Spread) * (0.5f + 0.5f * far) + 0.5f * swing * sway));
        }
    }
}
