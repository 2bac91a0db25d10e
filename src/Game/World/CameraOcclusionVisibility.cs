namespace Pellwicks.Tovrin.World;

/// <summary>Finds what stands between the camera and the heroes.</summary>
public static class CameraOcclusionVisibility
{
    private static readonly PerApp<State> Current = new();

    /// <summary>Fades what hides the heroes and the local hero's target, and marks whom it hides.</summary>
    public static void Refresh(Vector3 cameraPosition)
    {
        var state = Current.Value;
        state.MeasureOccluders();
        state.ProtectedFocuses.Clear();
        foreach (var visual in CharacterVisual.ActiveVisuals)
        {
            var focus = visual.CenterVfxPosition;
            state.ProtectedFocuses.Add(focus);
            visual.SetVisibilityHighlight(RefreshFocus(cameraPosition, focus));
        }

        var target = state.FindTarget();
        if (state.HighlightedEnemy.Exists() && state.HighlightedEnemy != target)
            state.HighlightedEnemy.SetVisibilityHighlight(false);
        state.HighlightedEnemy = target;
        target?.SetVisibilityHighlight(RefreshFocus(cameraPosition, target.CenterVfxPosition));
        EnemyVisual.RefreshForegroundPriority(cameraPosition, state.ProtectedFocuses, target);
    }

    /// <summary>Fades what hides a point. True when something does.</summary>
    private static bool RefreshFocus(Vector3 cameraPosition, Vector3 focus)
    {
        var way = focus - cameraPosition;
        var distance = way.Length();
        if (distance <= 0.4f)
            return false;

        var isHidden = false;
        var direction = way / distance;
        var aroundWay = Bounds.Around([cameraPosition, focus]); // most scenery lies far outside it, which is quicker to tell
        foreach (var (box, occluder) in Current.Value.Occluders)
        {
            // What the ray enters just before the point is what the hero stands on or leans against.
            if (!box.Intersects(aroundWay) || !box.IntersectRay(cameraPosition, direction, out var entry) || entry >= distance - 0.25f)
                continue;
            occluder.RequestFade();
            isHidden = true;
        }

        return isHidden;
    }

    private sealed class State
    {
        private TovrinGame? game;

        public readonly List<Vector3> ProtectedFocuses = [];
        public readonly List<(Bounds Box, CameraOccluder Occluder)> Occluders = [];
        public EnemyVisual? HighlightedEnemy;

        /// <summary>Once a frame, for all focuses.</summary>
        public void MeasureOccluders()
        {
            Occluders.Clear();
            foreach (var occluder in CameraOccluder.ActiveOccluders)
                if (occluder.CanOcclude)
                    Occluders.Add((occluder.Bounds.Expand(0.12f), occluder));
        }

        /// <summary>The body of the enemy that the local hero fights.</summary>
        public EnemyVisual? FindTarget()
        {
            if (!game.Exists())
                game = App.Current.Scene.First<TovrinGame>();
            return game.Exists() && game.Player.Exists() && game.Player.PresentationTarget is { IsDying: false } enemy && enemy.Exists()
                ? enemy.Get<EnemyVisual>()
                : null;
        }
    }
}
