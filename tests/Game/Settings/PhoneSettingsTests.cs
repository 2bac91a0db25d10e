/*
 * Sets up a phone's screen and stored preferences, then lets MobileGraphicsQuality,
 * MobileFrameRateSettings and UiScaleSettings work out their results from them. The screen must be
 * described before these static classes are called, which is why the tests begin with Phone().
 */
namespace Pellwicks.Tovrin.Tests.Settings;

/// <summary>Phones: how fast they draw, how sharp, and how large the interface is on their small screens.</summary>
public sealed class PhoneSettingsTests
{
    /// <summary>
    /// Zero dots per inch stands for a screen whose physical size is unknown. The height is fixed
    /// at 1080, which the sizes in inches below are worked out from.
    /// </summary>
    private static TestApp Phone(float refreshRate = 60f, float dotsPerInch = 0f, int width = 2400)
    {
        var phone = new TestApp(options: new() { IsMobile = true, Width = width, Height = 1080 });
        phone.App.Screen.Desktop = new(width, 1080, refreshRate);
        phone.App.Screen.DotsPerInch = dotsPerInch;
        return phone;
    }

    /// <summary>
    /// A rate of 119.88 is close enough to count as 120. A stored 90 does not ask for the high
    /// rate, so it gives 60 even on a fast screen.
    /// </summary>
    [Theory]
    [InlineData(119.88f, 120, 120)]
    [InlineData(60f, 120, 60)] // the preference stays for a better phone
    [InlineData(120f, 90, 60)]
    public void HighFrameRateNeedsThePreferenceAndAFastScreen(float refreshRate, int stored, int target)
    {
        using var phone = Phone(refreshRate);
        phone.App.Preferences.SetInt(MobileFrameRateSettings.Key, stored);
        MobileGraphicsQuality.Apply();
        Assert.Equal((target, false), (phone.App.Screen.TargetFrameRate, phone.App.Screen.VSync));
        Assert.Equal(stored, phone.App.Preferences.GetInt(MobileFrameRateSettings.Key));

        MobileFrameRateSettings.Toggle();
        // Anything but 120 switches to 120, so a stored 90 goes up and not down.
        Assert.Equal(stored == 120 ? 60 : 120, phone.App.Preferences.GetInt(MobileFrameRateSettings.Key));
    }

    [Fact]
    public void ThePictureIsAsSharpAsTheScreen()
    {
        using var phone = Phone();
        (phone.App.Graphics.RenderScale, phone.App.Graphics.Samples) = (0.75f, 1);
        // The reduced scale and the single sample set above must be raised again, to 1 and 2.
        MobileGraphicsQuality.Apply();
        Assert.Equal(new(2400, 1080, 1f, 1f, 1f, 2, 60), MobileGraphicsQuality.Current);
        Assert.True(MobileGraphicsQuality.Current.IsNativeHighQuality);
        Assert.False((MobileGraphicsQuality.Current with { Msaa = 1 }).IsNativeHighQuality);
        Assert.False((MobileGraphicsQuality.Current with { Width = 1920, Height = 880 }).IsNativeHighQuality);
    }

    /// <summary>
    /// Where the size changes nothing, levels 0, 1 and 2 give 1, 1.1 and 1.2. A small screen
    /// multiplies that: 1080 / 450 is 2.4 inches and brings 1.25, so level 2 gives 1.2 × 1.25 =
    /// 1.5. Touch controls grow less as the interface grows: 1.5 × 1.2467 and 1.6 × 1.16875 both
    /// come to about 1.87.
    /// </summary>
    [Theory]
    [InlineData(450f, 0, 1.25f, 1.4f)]    // 2.4 inches
    [InlineData(450f, 2, 1.5f, 1.2467f)]
    [InlineData(216f, 0, 1f, 1f)]         // a tablet of 5 inches
    [InlineData(216f, 2, 1.2f, 1f)]
    [InlineData(900f, 2, 1.6f, 1.16875f)] // never larger than that
    [InlineData(0f, 1, 1.1f, 1f)]         // nobody knows how large it is
    public void SmallScreensShowALargerInterface(float dotsPerInch, int level, float factor, float touch)
    {
        using var phone = Phone(dotsPerInch: dotsPerInch);
        UiScaleSettings.Set(level);
        Assert.Equal(factor, UiScaleSettings.CurrentCanvasFactor, tolerance: 0.001f);
        Assert.Equal(touch, UiScaleSettings.TouchControlScale, tolerance: 0.001f);
    }
}
