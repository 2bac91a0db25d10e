namespace Pellwicks.Tovrin.UiScreens;

/// <summary>A hero as large as the screen allows: turned, dressed and tried out before the expedition begins.</summary>
public sealed partial class CharacterShowcase : ScreenPanel
{
    /// <summary>The player wants to see the showcase. It shows while a hero is chosen.</summary>
    public bool IsOpen { get; private set; }

    public HeroRoleId ShowcaseRole { get; private set; }

    /// <summary>The palette on show. What the hero wears in a run is chosen in the hub.</summary>
    public PellwickCosmeticId ShowcaseCosmetic { get; private set; }

    public bool CharacterShowcaseVisible => IsOpen && Root.Owner.IsActive;
    public bool ShowcaseLaunchResourcesPrepared { get; private set; }
    public int ShowcaseLaunchPrewarmPasses { get; private set; }
    public ShowcaseGamepad Gamepad { get; }

    public void Open()
    {
        Ui.Hub.Close();
        IsOpen = true;
        ShowcaseCosmetic = MetaProgression.GetEquippedCosmetic(ShowcaseRole);
        SelectShowcaseRole(ShowcaseRole);
        RefreshShowcaseControlHint();
        Ui.ShowcaseLaunch.ClearFrameSamples();
        ShowcaseLaunchResourcesPrepared = HeroPreviewStage.PrewarmShowcaseLaunch()
            && CombatFeedback.PrewarmHeroLaunchFeedback() && CombatFeedback.PrewarmLineupSelectionFeedback();
        if (ShowcaseLaunchResourcesPrepared)
            ShowcaseLaunchPrewarmPasses++;
    }

    public void Close()
    {
        IsOpen = false;
        Gamepad.ResetShowcaseTriggerOwner();
    }

    /// <summary>Shows one hero alone.</summary>
    public void SelectShowcaseRole(HeroRoleId role)
    {
        SetShowcaseLineup(false);
        ShowcaseRole = role;
        HeroPreviewStage.SetShowcaseRole(role, ShowcaseCosmetic);
        RefreshShowcaseRoleDetails();
    }

    /// <summary>Lets one of the party step forward.</summary>
    public void SelectLineupRole(HeroRoleId role)
    {
        ShowcaseRole = role;
        HeroPreviewStage.SetLineupSelection(role);
        RefreshShowcaseRoleDetails();
        RefreshLineupRoleButtons();
    }

    public void SetShowcaseLineup(bool value)
    {
        HeroPreviewStage.SetShowcaseLineup(value);
        if (value)
            HeroPreviewStage.SetLineupSelection(ShowcaseRole);
        showcaseLineupText.Text = value ? "한 명 보기" : "함께 보기";
        SetButtonColor(showcaseLineupButton, value ? new(0.16f, 0.58f, 0.54f) : new(0.2f, 0.3f, 0.5f));
        foreach (var selector in showcaseLineupRoleButtons)
            selector.Owner.ActiveSelf = value;
        RefreshLineupRoleButtons();
    }

    /// <summary>Back in the single view, the hero who stepped forward in the lineup is the one on show.</summary>
    public void ToggleShowcaseLineup()
    {
        if (HeroPreviewStage.ShowcaseLineupVisible)
            SelectShowcaseRole(ShowcaseRole);
        else
            SetShowcaseLineup(true);
    }

    /// <summary>Tries a palette on, whether the hero owns it or not.</summary>
    public void SelectShowcaseCosmetic(PellwickCosmeticId cosmetic)
    {
        ShowcaseCosmetic = cosmetic;
        HeroPreviewStage.SetShowcaseCosmetic(cosmetic);
        RefreshShowcaseCosmetics();
    }

    public void RefreshShowcaseControlHint() => showcaseControlHintText.Text = ShowcaseGamepad.ShowcaseControlHint(PcGamepadSupport.ActiveScheme);

    public void Toggle()
    {
        if (IsOpen)
            Close();
        else
            Open();
    }

    /// <summary>Shows the hero alone, in what it really wears, as it sets out.</summary>
    public void PrepareLaunch()
    {
        ShowcaseCosmetic = MetaProgression.GetEquippedCosmetic(ShowcaseRole); // a palette that was only tried on stays here
        SetShowcaseLineup(false);
        HeroPreviewStage.PrepareShowcaseLaunch(ShowcaseRole, ShowcaseCosmetic);
        RefreshShowcaseRoleDetails();
    }

    private static string DescribeHero(HeroRoleDefinition role)
        => $"{role.DisplayName.ToUpperInvariant()} · {HeroSelection.RoleCardTypes[(int)role.Id]}\n{role.CombatFantasy}\n\n"
            + $"{role.KoreanSkillName}\n{role.SkillDescription}\n"
            + $"체력 {role.MaxHealth:0}   공격력 {role.BaseDamage:0}   이동 {role.MoveSpeed:0.0}";

    private void RefreshShowcaseRoleDetails()
    {
        showcaseRoleText.Text = DescribeHero(HeroRoleCatalog.Get(ShowcaseRole));
        foreach (var role in HeroRoleCatalog.All)
        {
            var isShown = role.Id == ShowcaseRole;
            SetButtonColor(showcaseRoleButtons[(int)role.Id],
                isShown ? role.AccentColor.Lighten(0.2f) : Color.Lerp(role.AccentColor, Color.Black, 0.52f));
            showcaseRoleButtonTexts[(int)role.Id].Color = isShown ? DarkInk : Color.White;
        }

        RefreshShowcaseCosmetics();
    }

    private void RefreshShowcaseCosmetics()
    {
        foreach (var cosmetic in PellwickCosmeticCatalog.All)
        {
            var (isShown, label) = (cosmetic.Id == ShowcaseCosmetic, showcaseCosmeticTexts[(int)cosmetic.Id]);
            label.Text = MetaProgression.OwnsCosmetic(ShowcaseRole, cosmetic.Id) ? cosmetic.KoreanName : $"{cosmetic.KoreanName} · 미리보기";
            label.Color = isShown && cosmetic.Id != PellwickCosmeticId.Eclipse ? DarkInk : Color.White;
            var accent = PellwickCosmeticCatalog.Accent(HeroRoleCatalog.Get(ShowcaseRole), cosmetic.Id);
            SetButtonColor(showcaseCosmeticButtons[(int)cosmetic.Id], isShown ? accent.Lighten(0.18f) : Color.Lerp(accent, Color.Black, 0.55f));
        }
    }

    /// <summary>Nearly clear buttons lie over the party, each with a name below.</summary>
    private void RefreshLineupRoleButtons()
    {
        foreach (var role in HeroRoleCatalog.All)
        {
            var (isSelected, selector) = (role.Id == ShowcaseRole, showcaseLineupRoleButtons[(int)role.Id]);
            showcaseLineupRoleTexts[(int)role.Id].Text = role.DisplayName.ToUpperInvariant() + (isSelected ? "\n선택됨" : "\n선택");
            selector.Get<UiImage>()!.Color = role.AccentColor.WithAlpha(isSelected ? 0.16f : 0.018f);
            selector.Tints = selector.Tints with
            {
                Normal = Color.White,
                Highlighted = Color.White.WithAlpha(isSelected ? 0.92f : 0.38f),
                Pressed = Color.White.WithAlpha(0.58f),
            };
        }
    }
}
