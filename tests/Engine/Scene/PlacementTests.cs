namespace Pellwicks.Tovrin.Tests.Engine.Scene;

public class PlacementTests
{
    [Fact]
    public void WorldPlacementFollowsAncestorsAtOnceAndSurvivesANewParent()
    {
        using var game = new TestApp();
        var parent = game.Scene.Create("parent");
        var child = game.Scene.Create("child", parent);
        child.LocalPosition = new(0, 0, 2);
        parent.Position = new(10, 0, 0);
        parent.Rotation = Rotations.Euler(0, 90, 0);
        parent.LocalScale = new(1, 1, 3);
        Near(new(16, 0, 0), child.Position);
        Near(Vector3.UnitX, child.Forward);
        Near(Vector3.UnitZ, parent.InverseTransformDirection(Vector3.UnitX));

        child.Position = new(13, 1, 0);
        Near(new(0, 1, 1), child.LocalPosition);

        child.SetParent(null, keepWorldPlacement: true);
        Near(new(13, 1, 0), child.Position);
        Near(Vector3.UnitX, child.Forward);
        child.SetParent(parent);
        Near(new(10, 1, -13), child.Position); // its own numbers now count from the parent
    }

    [Fact]
    public void EulerAnglesTurnAboutZThenXThenY()
    {
        var turned = Vector3.Transform(Vector3.UnitY, Rotations.Euler(90, 90, 90));
        Near(Vector3.Transform(Vector3.Transform(Vector3.Transform(Vector3.UnitY, Rotations.AngleAxis(90, Vector3.UnitZ)),
            Rotations.AngleAxis(90, Vector3.UnitX)), Rotations.AngleAxis(90, Vector3.UnitY)), turned);
        foreach (var angles in new Vector3[] { new(10, 20, 30), new(300, 200, 100), new(90, 40, 0), new(270, 5, 0) })
            Assert.True(Rotations.Angle(Rotations.Euler(angles), Rotations.Euler(Rotations.Euler(angles).ToEuler())) < 0.1f);
    }

    [Fact]
    public void OppositeVectorsTurnAboutWorldUpAndNothingYieldsNaN()
    {
        Near(Vector3.UnitX, Vectors.Slerp(Vector3.UnitZ, -Vector3.UnitZ, 0.5f));
        Assert.True(Maths.IsFinite(Vectors.Slerp(Vector3.UnitY, -Vector3.UnitY, 0.5f)));
        Assert.Equal(Quaternion.Identity, Rotations.Look(Vector3.Zero));
        Near(Vector3.UnitY, Vector3.Transform(Vector3.UnitZ, Rotations.Look(Vector3.UnitY)));
        Assert.Equal(Vector3.Zero, new Vector3(1e-7f).Normalized());
    }

    private static void Near(Vector3 expected, Vector3 actual)
        => Assert.True(Vector3.Distance(expected, actual) < 0.001f, $"expected {expected}, got {actual}");
}
