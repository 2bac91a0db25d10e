namespace Pellwicks.Tovrin.Diagnostics;

/// <summary>Every hero alone: in every cosmetic, zoomed, turned and in every pose. Then the same by the gamepad's commands.</summary>
internal sealed class HeroesPhase(TovrinRuntimeUi ui) : SelfTestScript(ui)
{
    private const float LeastZoomRange = 0.9f; // metres

    private readonly Verdict ready = new();
    private readonly List<string> framings = [];

    public int RoleMask { get; private set; }
    public int CosmeticMask { get; private set; }
    public float MinimumZoomRange { get; private set; } = 99f;
    public bool GamepadControls { get; private set; }
    public string FramingDiagnostics => string.Join(',', framings);
    public Verdict CosmeticBindings { get; } = new();
    public Verdict ModelsVisible { get; } = new();
    public Verdict SocketContracts { get; } = new();
    public Verdict Framing { get; } = new();
    public bool HasPassed => ready.Holds && CosmeticBindings.Holds && ModelsVisible.Holds && SocketContracts.Holds && Framing.Holds;

    public override IEnumerable<Wait> Steps()
    {
        foreach (var wait in HeroRoleCatalog.All.SelectMany(TryOut))
            yield return wait;
        ready.Require(RoleMask == AllThree && CosmeticMask == AllThree);
        ready.Require(MinimumZoomRange >= LeastZoomRange);
        GamepadControls = ready.Require(Showcase.Gamepad.ProbeShowcaseGamepadControls());
    }

    private IEnumerable<Wait> TryOut(HeroRoleDefinition role)
    {
        Showcase.SelectShowcaseRole(role.Id);
        yield return Wait.NextFrame;
        RoleMask |= Bit(Stage.ShowcaseRole);
        ModelsVisible.Require(Stage.ShowcaseModelVisible);
        if (role.Id == HeroRoleId.Zidu)
            ready.Require(Stage is
            {
                ShowcaseZiduUpperArmCoverReady: true, ShowcaseZiduUpperArmCoverCount: 2, ShowcaseZiduUpperArmCoverLodRegistrations: > 3,
            });

        foreach (var cosmetic in PellwickCosmeticCatalog.All)
        {
            Showcase.SelectShowcaseCosmetic(cosmetic.Id);
            yield return Wait.NextFrame;
            CosmeticMask |= Bit(Stage.ShowcaseCosmetic);
            var caption = Widget<UiLabel>(cosmetic.DisplayName + " Showcase").Text;
            CosmeticBindings.Require(Stage.ShowcaseCosmetic == cosmetic.Id && Stage.ShowcaseModelVisible);
            CosmeticBindings.Require(caption.StartsWith(cosmetic.KoreanName, StringComparison.Ordinal));
        }

        SocketContracts.Require(Stage.ShowcaseAttachmentContractReady);
        MinimumZoomRange = MathF.Min(MinimumZoomRange, MeasureZoomRange());
        Framing.Require(Stage.ShowcaseFramingReady);
        framings.Add($"{role.DisplayName}:{Stage.ShowcaseFramingDiagnostic}");

        Stage.RotateShowcase(35f);
        foreach (var play in (Action[])[Stage.PlayShowcaseAttack, Stage.PlayShowcaseDash, Stage.PlayShowcaseSkill])
        {
            play();
            yield return Wait.RealSeconds(PoseSeconds);
        }
    }
}
