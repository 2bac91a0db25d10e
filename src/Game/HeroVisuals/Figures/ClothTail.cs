namespace Pellwicks.Tovrin.HeroVisuals;

/// <summary>A strip of cloth that streams behind a moving body and settles in waves.</summary>
internal sealed class ClothTail
{
    private const float LiftPerSpeed = 7f; // degrees for each metre a second
    private const float MostLift = 62f;

    private readonly SceneObject[] joints;
    private readonly Quaternion[] resting;
    private readonly Spring[] bends;

    /// <param name="hook">Where it hangs. The cloth falls along its −y.</param>
    /// <param name="size">Width and length of the whole strip.</param>
    public ClothTail(SceneObject hook, string name, int folds, Vector2 size, Color color)
    {
        joints = new SceneObject[folds];
        resting = new Quaternion[folds];
        bends = new Spring[folds];
        var length = size.Y / folds;
        for (var i = 0; i < folds; i++)
        {
            var joint = joints[i] = i == 0 ? hook : hook.Scene.Create("Fold", joints[i - 1]);
            if (i > 0)
                joint.LocalPosition = new(0f, -length, 0f);
            resting[i] = joint.LocalRotation;

            var width = size.X * (1f - 0.16f * i);
            HeroFigure.Hang(joint, name, HeroMeshes.Cloth, Vector3.Zero, new(width, length, width), color);
        }
    }

    public void Follow(Vector3 velocity, in FigureMoment now)
    {
        for (var i = 0; i < joints.Length; i++)
        {
            var wave = MathF.Sin(now.Time * (2.1f + 6f * now.Movement) - i * 1.1f) * (2.5f + 6f * now.Movement);
            var share = i == 0 ? 1f : 0.32f; // the first fold lifts the strip, the others round it off
            var lift = Math.Clamp(velocity.Z * LiftPerSpeed + 18f * now.Movement, -20f, MostLift) * share;
            var drift = Math.Clamp(-velocity.X * LiftPerSpeed, -40f, 40f) * share;
            var bend = bends[i].Follow(new(lift + wave, 0f, drift + wave * 0.4f), 2.6f - 0.35f * i, 0.32f, now.Delta);
            joints[i].LocalRotation = resting[i] * Rotations.Euler(bend);
        }
    }
}
