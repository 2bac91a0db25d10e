/*
 * Finds the limbs, the turning ornaments and the two points an attack leaves from, by searching
 * the model's tree for names. The searches need a model, and FindAttackOrigins an agent as well.
 * Their results stay in fields that the motion, contact and skill code reads, and an attack origin
 * may be null, so its users test it first.
 */
namespace Pellwicks.Tovrin.EnemyVisuals;

// The parts of a body that move by themselves or from which something leaves it, found by their names.
public sealed partial class EnemyVisual
{
    private readonly List<SceneObject> orbitRoots = []; // turn by themselves
    private Limb leftArm, rightArm, leftLeg, rightLeg, head;
    private SceneObject? primaryAttackOrigin, secondaryAttackOrigin;

    /// <summary>
    /// Checks the model's own name as well as searching it; null when no part has that name.
    /// </summary>
    private SceneObject? FindPart(string name) => model!.Name == name ? model : model.Find(name);

    private void FindLimbs()
    {
        leftArm = new(FindPart("Arm L"));
        rightArm = new(FindPart("Arm R"));
        leftLeg = new(FindPart("Leg L"));
        rightLeg = new(FindPart("Leg R"));
        head = new(FindPart("Head"));
        AddOrbits(model!);
    }

    private void AddOrbits(SceneObject part)
    {
        // The check for a known part lets the search run again without an ornament turning twice
        // as fast.
        if (part.Name.Contains("Orbit") && !orbitRoots.Contains(part))
            orbitRoots.Add(part);
        foreach (var child in part.Children)
            AddOrbits(child);
    }

    private void FindAttackOrigins()
    {
        // The names to look for when neither the profile nor the skeleton gives a point.
        var (right, left) = agent!.Archetype switch
        {
            EnemyArchetype.RuneCaster => ("Rune Shard", "Rift Claw L"),
            EnemyArchetype.MoonwellCorruptor => ("Arm R", "Arm L"),
            EnemyArchetype.VaultCustodian => ("Vault Hammer R", "Vault Hammer L"),
            EnemyArchetype.TrialChampion => ("Blade R", "Blade L"),
            _ => ("Rift Claw R", "Rift Claw L"),
        };
        // The profile's anchor serves only the primary origin. After it come the end of the
        // skeleton's arm and then the named part; without a profile only the name counts.
        var (anchor, humanoid) = modelProfile.Exists() ? (modelProfile.AttackOriginAnchor, modelProfile.Skeleton) : default;
        primaryAttackOrigin = anchor ?? humanoid?.RightArm.End ?? FindPart(right);
        secondaryAttackOrigin = humanoid?.LeftArm.End ?? FindPart(left);
        if (agent.Archetype != EnemyArchetype.Chaser)
            return;
        primaryAttackOrigin = SkinnedClaw(primaryAttackOrigin, "Rift Claw R", "Middle3.R");
        secondaryAttackOrigin = SkinnedClaw(secondaryAttackOrigin, "Rift Claw L", "Middle3.L");
    }

    /// <summary>An ornament that hangs on the body's root does not follow the hand, so the hand's own bone takes its place.</summary>
    private SceneObject? SkinnedClaw(SceneObject? current, string ornament, string boneName)
    {
        // Only an ornament hanging directly on the model needs replacing; an anchor, a hand or a
        // claw deeper in the tree is kept. If no skinned mesh has the bone, the ornament stays in
        // use.
        if (!current.Exists() || current.Name != ornament || current.Parent != model)
            return current;
        foreach (var renderer in RenderersBelow(model))
            if (renderer is SkinnedMeshRenderer skinned)
                foreach (var bone in skinned.Bones)
                    if (bone.Name == boneName)
                        return bone;
        return current;
    }

    private void SpinOrbits(float dt)
    {
        // Each phase after the first adds 42% to a boss's speed. In phase 2, a boss that is no
        // warden turns its first ornament at 92 * 1.42, about 131 degrees a second.
        var speed = (IsWardenBoss ? 0.48f : 1f) * (IsBoss ? 1f + 0.42f * (bossPhase - 1) : 1f) * dt;
        // Neighbours in the list turn opposite ways. Destroyed ornaments are skipped but keep
        // their place, so the others do not change direction.
        for (var i = 0; i < orbitRoots.Count; i++)
            if (orbitRoots[i].Exists())
                orbitRoots[i].Rotate(0f, (i % 2 == 0 ? 92f : -68f) * speed, 0f);
    }
}
