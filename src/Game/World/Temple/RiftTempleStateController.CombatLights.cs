/*
 * Creates the fight's own lights below the temple and moves them on each step. Initialize calls
 * CreateCombatLights once; from then on Step ends with StepCombatLights, after the palette has
 * eased, so the lights take this step's colours. The party key comes first because it updates
 * exposure, which the rim light then reads. Without a game or a player the lights stay as they
 * were.
 */
namespace Pellwicks.Tovrin.World;

// Lights that go with the fight: one above the party, on desktop also one behind the enemy that the hero faces, and a soft one
// from the camera. They dim when many effects shine.
public sealed partial class RiftTempleStateController
{
    private const int EnemyLayer = 1 << EnemyVisual.BodyLayer;
    private const int HeroLayer = 1 << CharacterVisual.HeroLayer;
    private const float RimReach = 14f;

    private Light partyKey = null!, targetRim = null!;
    private Light? cameraFill;
    private TovrinGame? game;
    private float exposure = 1f;

    /// <summary>
    /// Must run after FindParts, which takes each light below this object for a lamp. Made earlier,
    /// these would be driven by ApplyState as well.
    /// </summary>
    private void CreateCombatLights()
    {
        var isMobile = App.IsMobile;
        if (!isMobile)
        {
            cameraFill = Create("Actor Camera Fill", LightKind.Directional, EnemyLayer | HeroLayer);
            (cameraFill.Color, cameraFill.Intensity) = (new(0.88f, 0.93f, 1f), 0.7f);
        }

        partyKey = Create("Party Tracked Key Light", LightKind.Spot, HeroLayer);
        (partyKey.Range, partyKey.SpotAngle, partyKey.InnerSpotAngle) = isMobile ? (9f, 68f, 42f) : (12f, 62f, 38f);
        targetRim = Create("Target Tracked Rim Light", LightKind.Spot, EnemyLayer);
        (targetRim.Range, targetRim.SpotAngle, targetRim.InnerSpotAngle) = (7f, 52f, 28f);
        // Stays off until StepTargetRim finds a target in reach; on mobile it is created but not
        // switched on.
        targetRim.Enabled = false;

        Light Create(string name, LightKind kind, int layers)
        {
            var light = Scene.Create<Light>(name, Owner);
            (light.Kind, light.Layers) = (kind, layers);
            return light;
        }
    }

    private void StepCombatLights(float dt)
    {
        if (!game.Exists())
            game = Scene.First<TovrinGame>();
        if (!game.Exists() || !game.Player.Exists())
            return;

        var camera = App.Graphics.GameCamera;
        if (camera.Exists() && cameraFill.Exists())
            cameraFill.Rotation = camera.Rotation;
        var party = PartyCenter(game);
        StepPartyKey(party, camera, dt);
        StepTargetRim(game.Player.PresentationTarget, party, camera, dt);
    }

    private static Vector3 PartyCenter(TovrinGame game)
    {
        // The sum starts with the hero, so the count is at least 1 and the division holds without
        // companions. A hero at x = 0 and two standing companions at 3 and 6 give 3.
        var (sum, count) = (game.Player.Position, 1);
        foreach (var companion in game.Companions) // online the light stays with the own hero
        {
            if (!companion.IsStanding())
                continue;
            sum += companion.Position;
            count++;
        }

        return sum / count;
    }

    private void StepPartyKey(Vector3 party, Camera? camera, float dt)
    {
        var isMobile = App.IsMobile;
        var (back, height) = isMobile ? (2.1f, 3.8f) : (3.6f, 3.1f);
        var forward = camera.Exists() ? camera.Forward.FlatDirection(otherwise: Vectors.Forward) : Vectors.Forward;
        partyKey.Position = Vectors.Lerp(partyKey.Position, party - forward * back + Vectors.Up * height, Maths.ShareOfWay(5f, dt));
        partyKey.Owner.LookAt(party + Vectors.Up * 0.85f);
        partyKey.Color = Color.Lerp(Color.White, palette.Primary, isMobile ? 0.16f : 0.22f);

        // On desktop 35 active effects lie halfway from 18 to 52, so crowd is 0.16 and exposure
        // eases toward 0.84.
        var crowd = isMobile
            ? Maths.InverseLerp(10f, 24f, CombatVfxBudget.ActiveCount) * 0.28f
            : Maths.InverseLerp(18f, 52f, CombatVfxBudget.ActiveCount) * 0.32f;
        exposure = Maths.Lerp(exposure, 1f - crowd, Maths.ShareOfWay(8f, dt));
        // 1.62 is the strongest Intensity among the palettes, so the last factor runs from 0.92
        // toward 1.08; the first wave's 1 gives about 1.02.
        partyKey.Intensity = exposure * (isMobile ? 0.78f : 1.48f) * (0.92f + 0.16f * Maths.Clamp01(palette.Intensity / 1.62f));
    }

    private void StepTargetRim(EnemyAgent? target, Vector3 party, Camera? camera, float dt)
    {
        if (App.IsMobile || !target.Exists() || target.IsDying || Vector3.Distance(target.Position, party) > RimReach)
        {
            targetRim.Enabled = false;
            return;
        }

        // It stands beyond the target, as the camera sees it, and so lights its far edge.
        targetRim.Enabled = true;
        var aim = target.Get<EnemyVisual>()?.CenterVfxPosition ?? target.Position + Vectors.Up;
        var away = camera.Exists() ? (aim - camera.Position).FlatDirection(otherwise: Vectors.Forward) : Vectors.Forward;
        targetRim.Position = Vectors.Lerp(targetRim.Position, aim + away * 2.1f + Vectors.Up * 1.65f, Maths.ShareOfWay(7f, dt));
        targetRim.Owner.LookAt(aim);
        targetRim.Color = Color.Lerp(palette.Secondary, Color.White, 0.12f);
        // Exposure weighs less here than on the party key: at 0.84 the rim keeps about 97 percent.
        targetRim.Intensity = (target.IsBoss ? 3.1f : 2.2f) * (0.82f + 0.18f * exposure);
    }
}
