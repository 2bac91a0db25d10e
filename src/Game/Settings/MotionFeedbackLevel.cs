namespace Pellwicks.Tovrin.Settings;

/// <summary>How much the camera and the effects may move.</summary>
public enum MotionFeedbackLevel { Off, Reduced, Full }
