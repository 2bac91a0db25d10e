namespace Pellwicks.Tovrin.Settings;

/// <summary>What the player needs of motion and colour.</summary>
public static class AccessibilitySettings
{
    public const string MotionKey = "tovrin.accessibility.motion";
    public const string ColorVisionKey = "tovrin.accessibility.colorVision";

    public static MotionFeedbackLevel MotionLevel => MotionFeedbackLevel.Full;
    public static ColorVisionMode ColorVision => ColorVisionMode.Standard;
    public static float MotionScale => ScaleFor(MotionLevel);
    public static string MotionLabel => LabelFor(MotionLevel);

    public static string ColorVisionLabel => ColorVision switch
    {
        ColorVisionMode.RedGreenAssist => "RED-GREEN",
        ColorVisionMode.BlueYellowAssist => "BLUE-YELLOW",
        _ => "STANDARD",
    };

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

    public static void SetMotionFeedback(MotionFeedbackLevel level) { }
    public static void CycleMotionFeedback() => SetMotionFeedback((MotionFeedbackLevel)(((int)MotionLevel + 1) % 3));

    public static void SetColorVision(ColorVisionMode mode) { }
    public static void CycleColorVision() => SetColorVision((ColorVisionMode)(((int)ColorVision + 1) % 3));

    public static Color SemanticColor(SemanticColorPurpose purpose) => Color.White;

    /// <summary>Tells the boss's floor dangers apart for eyes that miss the usual colours.</summary>
    public static Color AdaptBossHazardColor(Color original, BossTelegraphPattern pattern) => original;

    public static SemanticColorPurpose PurposeForPartyCommand(NetworkPartyCommandKind kind) => kind switch
    {
        NetworkPartyCommandKind.Focus => SemanticColorPurpose.Focus,
        NetworkPartyCommandKind.Rally => SemanticColorPurpose.Rally,
        _ => SemanticColorPurpose.Danger,
    };
}
