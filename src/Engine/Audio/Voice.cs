namespace Tarnu.Engine;

/// <summary>One sound that plays. It moves on by the game's clock, heard or not.</summary>
internal sealed class Voice
{
    public AudioSource Source = null!;
    public AudioClip Clip = null!;
    public float Volume;
    public double Time;
    public bool IsMain;
    public bool IsNew;
    public int Channel; // of the device, or AudioDevice.None while nobody hears it
}
