namespace Pellwicks.Tovrin.NetEnemies;

/// <summary>Roles as records carry them: one byte, or one bit each in a mask.</summary>
public static class WireRole
{
    public const byte None = 255;
    public const byte AllMask = (1 << Count) - 1;
    public const int Count = 3;

    public static byte Of(HeroRoleId? role) => role is { } id ? (byte)id : None;

    public static HeroRoleId? OrNone(byte role) => role < Count ? (HeroRoleId)role : null;

    public static HeroRoleId Clamped(byte role) => (HeroRoleId)Math.Min((int)role, Count - 1);

    public static byte Bit(HeroRoleId role) => (byte)(1 << (int)role);
}
