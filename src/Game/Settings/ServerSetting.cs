using System.Net.Security;
using System.Security.Cryptography;
using System.Text.Json;

namespace Pellwicks.Tovrin.Settings;

/// <summary>
/// A server outside the game. None is built in: the command line names it, or else a packaged JSON file with these two names.
/// </summary>
/// <param name="Fingerprint">SHA-256 of the one certificate to trust, in hexadecimal. Without it the system's authorities decide.</param>
public sealed record ServerSetting(string? Address, string? Fingerprint = null)
{
    private const string RelayOption = "--relay", ReportOption = "--report-server", FingerprintSuffix = "-fingerprint";

    public static ServerSetting? Relay => Read(RelayOption, "Platform/Relay");
    public static ServerSetting? Reports => Read(ReportOption, "Platform/ReportServer");

    public static bool IsOption(string option)
        => option is RelayOption or ReportOption or RelayOption + FingerprintSuffix or ReportOption + FingerprintSuffix;

    /// <summary>Connects to this server alone: no redirects, no cookies, and never without checking its certificate.</summary>
    public SocketsHttpHandler CreateHandler()
    {
        var handler = new SocketsHttpHandler { AllowAutoRedirect = false, UseCookies = false };
        if (!string.IsNullOrWhiteSpace(Fingerprint))
            handler.SslOptions.RemoteCertificateValidationCallback = IsPinned(Fingerprint.Trim().Replace(":", ""));
        return handler;
    }

    private static RemoteCertificateValidationCallback IsPinned(string fingerprint)
        => (_, certificate, _, _) => fingerprint.Equals(certificate?.GetCertHashString(HashAlgorithmName.SHA256), StringComparison.OrdinalIgnoreCase);

    private static ServerSetting? Read(string option, string asset)
    {
        var app = App.Current;
        var setting = app.Options.ValueOf(option) is { } address
            ? new(address, app.Options.ValueOf(option + FingerprintSuffix))
            : app.Assets.Load(asset, static file => JsonSerializer.Deserialize<ServerSetting>(File.ReadAllText(file))!);
        return string.IsNullOrWhiteSpace(setting?.Address) ? null : setting;
    }
}
