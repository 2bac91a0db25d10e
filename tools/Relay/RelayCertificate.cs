using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Pellwicks.Tovrin.Relay;

/// <summary>What the relay shows to prove who it is. Players who are given its fingerprint trust it without any authority.</summary>
public sealed record RelayCertificate(X509Certificate2 Own, X509Certificate2Collection Chain)
{
    private const int YearsValid = 20; // players compare the fingerprint; a new certificate would lock them out

    public string Fingerprint => Own.GetCertHashString(HashAlgorithmName.SHA256).ToLowerInvariant();

    public static RelayCertificate Load(string certificateFile, string keyFile)
    {
        var chain = new X509Certificate2Collection();
        chain.ImportFromPemFile(certificateFile);
        try
        {
            using var read = X509Certificate2.CreateFromPemFile(certificateFile, keyFile);
            return new(Usable(read), chain);
        }
        catch (ArgumentException fault) // of some wrong keys; of others it is a CryptographicException
        {
            throw new CryptographicException("The key does not match the certificate.", fault);
        }
    }

    public static RelayCertificate LoadOrCreate(string folder, string name)
    {
        string certificateFile = Path.Combine(folder, "certificate.pem"), keyFile = Path.Combine(folder, "key.pem");
        if (!File.Exists(certificateFile))
        {
            using var key = NewKey();
            using var made = SelfSigned(name, key);
            Directory.CreateDirectory(folder);
            WriteSecret(keyFile, key.ExportPkcs8PrivateKeyPem());
            File.WriteAllText(certificateFile, made.ExportCertificatePem()); // last, so that it is never there without its key
        }

        return Load(certificateFile, keyFile);
    }

    /// <summary>One for this machine that is kept nowhere.</summary>
    public static RelayCertificate CreateTemporary()
    {
        using var key = NewKey();
        using var made = SelfSigned("localhost", key);
        return new(Usable(made), []);
    }

    private static ECDsa NewKey() => ECDsa.Create(ECCurve.NamedCurves.nistP256);

    private static X509Certificate2 SelfSigned(string name, ECDsa key)
    {
        var names = new SubjectAlternativeNameBuilder();
        foreach (var host in new[] { name, "localhost", "127.0.0.1" }.Distinct())
        {
            if (IPAddress.TryParse(host, out var address))
                names.AddIpAddress(address);
            else
                names.AddDnsName(host);
        }

        var request = new CertificateRequest("CN=Tovrin relay", key, HashAlgorithmName.SHA256);
        request.CertificateExtensions.Add(names.Build());
        var now = TimeProvider.System.GetUtcNow();
        return request.CreateSelfSigned(now.AddDays(-1), now.AddYears(YearsValid));
    }

    /// <summary>Windows refuses to serve with a key that only lives in memory, as one read from PEM does.</summary>
    private static X509Certificate2 Usable(X509Certificate2 certificate)
        => X509CertificateLoader.LoadPkcs12(certificate.Export(X509ContentType.Pkcs12), password: null);

    private static void WriteSecret(string file, string text)
    {
        File.Delete(file); // an old one may be readable by others
        var options = new FileStreamOptions { Mode = FileMode.CreateNew, Access = FileAccess.Write };
        if (!OperatingSystem.IsWindows())
            options.UnixCreateMode = UnixFileMode.UserRead | UnixFileMode.UserWrite;
        using var writer = new StreamWriter(file, options);
        writer.Write(text);
    }
}
