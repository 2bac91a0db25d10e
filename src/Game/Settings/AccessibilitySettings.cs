/*
 * Keeps the player's motion level and colour vision mode for the running app and translates them
 * into scales, labels and colours. State reads both from the saved settings when it is created;
 * after that the setters change memory and the saved value together, and the Cycle methods step
 * through the setters. The rest is computed from the current state or from an argument on each
 * call, so colours fetched earlier do not follow a change of mode.
 */
namespace Pellwicks.Tovrin.Settings;

/// <summary>What the player needs of motion and colour.</summary>
public static class AccessibilitySettings
{
    public const string MotionKey = "tovrin.accessibility.motion";
    public const string ColorVisionKey = "tovrin.accessibility.colorVision";

    private sealed class State
    {
        /// <summary>
        /// A saved number outside 0 to 2 is drawn to the nearest end, so 7 loads as 2.
        /// </summary>
        public MotionFeedbackLevel Motion = (MotionFeedbackLevel)Math.Clamp(
            SettingsPersistence.ReadInt(MotionKey, (int)MotionFeedbackLevel.Full), 0, 2);

        /// <summary>
        /// The bounds match the three members of ColorVisionMode; a new member needs wider bounds
        /// here and in SetColorVision, and a new divisor in CycleColorVision.
        /// </summary>
        public ColorVisionMode ColorVision = (ColorVisionMode)Math.Clamp(
            SettingsPersistence.ReadInt(ColorVisionKey, (int)ColorVisionMode.Standard), 0, 2);
    }

    private static readonly PerApp<State> Here = new();

    public static MotionFeedbackLevel MotionLevel => Here.Value.Motion;
    public static ColorVisionMode ColorVision => Here.Value.ColorVision;
    public static float MotionScale => ScaleFor(MotionLevel);
    public static string MotionLabel => LabelFor(MotionLevel);

    public static string ColorVisionLabel => ColorVision switch
    {
        ColorVisionMode.RedGreenAssist => "RED-GREEN",
        ColorVisionMode.BlueYellowAssist => "BLUE-YELLOW",
        _ => "STANDARD",
    };

    /// <summary>
    /// The 0.35 is repeated as text in LabelFor, so the two must change together. A level without
    /// an arm counts as full motion.
    /// </summary>
    public static float ScaleFor(MotionFeedbackLevel level) => level switch
    {
        MotionFeedbackLevel.Off => 0f,
        MotionFeedbackLevel.Reduced => 0.35f,
        _ => 1f,
    };

    public static string LabelFor(MotionFeedbackLevel level) => level switch
    {
        MotionFeedbackLevel.Off => "OFF",
        MotionFeedbackLevel.Reduced => "REDUCED 35%",
        _ => "FULL 100%",
    };

    public static string MotionKoreanLabel(MotionFeedbackLevel level) => level switch
    {
        MotionFeedbackLevel.Off => "끔",
        MotionFeedbackLevel.Reduced => "감소",
        _ => "전체",
    };

    public static string ColorVisionKoreanLabel(ColorVisionMode mode) => mode switch
    {
        ColorVisionMode.RedGreenAssist => "적록",
        ColorVisionMode.BlueYellowAssist => "청황",
        _ => "기본",
    };

    public static void SetMotionFeedback(MotionFeedbackLevel level)
    {
        // Clamped first, so that memory and the saved setting hold the same valid level.
        level = (MotionFeedbackLevel)Math.Clamp((int)level, 0, 2);
        Here.Value.Motion = level;
        SettingsPersistence.SetInt(MotionKey, (int)level);
        if (level == MotionFeedbackLevel.Off)
            CombatCameraFeedback.ResetEffects(); // whoever turns motion off wants the shaking to end now
    }

    public static void CycleMotionFeedback() => SetMotionFeedback((MotionFeedbackLevel)(((int)MotionLevel + 1) % 3));

    public static void SetColorVision(ColorVisionMode mode)
    {
        mode = (ColorVisionMode)Math.Clamp((int)mode, 0, 2);
        Here.Value.ColorVision = mode;
        SettingsPersistence.SetInt(ColorVisionKey, (int)mode);
    }

    /// <summary>
    /// From BlueYellowAssist, which is 2, the remainder of 3 by 3 is 0, which leads back to
    /// Standard.
    /// </summary>
    public static void CycleColorVision() => SetColorVision((ColorVisionMode)(((int)ColorVision + 1) % 3));

    public static Color SemanticColor(SemanticColorPurpose purpose)
    {
        // The last row writes out new Color because the shorter new(...) has no type of its own;
        // that row gives the switch its type. It also serves Danger and whatever else has no row.
        var (standard, redGreen, blueYellow) = purpose switch
        {
            //                               standard                  red-green assist          blue-yellow assist
            SemanticColorPurpose.Safe => (new(0.24f, 1f, 0.82f), new(0.2f, 0.82f, 1f), new(0.32f, 1f, 0.58f)),
            SemanticColorPurpose.Rescue => (new(0.25f, 1f, 0.65f), new(0.72f, 0.54f, 1f), new(0.3f, 1f, 0.88f)),
            SemanticColorPurpose.Focus => (new(1f, 0.3f, 0.42f), new(1f, 0.3f, 0.68f), new(1f, 0.28f, 0.54f)),
            SemanticColorPurpose.Rally => (new(0.28f, 0.82f, 1f), new(0.3f, 0.7f, 1f), new(0.82f, 0.52f, 1f)),
            _ => (new Color(1f, 0.48f, 0.16f), new Color(1f, 0.7f, 0.16f), new Color(1f, 0.34f, 0.72f)),
        };
        return Pick(standard, redGreen, blueYellow);
    }

    /// <summary>Tells the boss's floor dangers apart for eyes that miss the usual colours.</summary>
    public static Color AdaptBossHazardColor(Color original, BossTelegraphPattern pattern) => pattern switch
    {
        BossTelegraphPattern.Default => original,
        BossTelegraphPattern.Pulse => Pick(original, new(1f, 0.94f, 0.62f), new(1f, 0.78f, 0.86f)).WithAlpha(original.A),
        BossTelegraphPattern.Sweep => Pick(original, new(0.18f, 0.72f, 1f), new(1f, 0.34f, 0.72f)).WithAlpha(original.A),
        _ => Pick(original, new(1f, 0.68f, 0.14f), new(0.38f, 1f, 0.58f)).WithAlpha(original.A),
    };

    /// <summary>
    /// Evade has no arm, so it takes the colour of danger, as do all kinds beyond Focus and Rally.
    /// </summary>
    public static SemanticColorPurpose PurposeForPartyCommand(NetworkPartyCommandKind kind) => kind switch
    {
        NetworkPartyCommandKind.Focus => SemanticColorPurpose.Focus,
        NetworkPartyCommandKind.Rally => SemanticColorPurpose.Rally,
        _ => SemanticColorPurpose.Danger,
    };

    private static Color Pick(Color standard, Color redGreen, Color blueYellow) => ColorVision switch
    {
        ColorVisionMode.RedGreenAssist => redGreen,
        ColorVisionMode.BlueYellowAssist => blueYellow,
        _ => standard,
    };
}
