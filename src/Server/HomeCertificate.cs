using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Orvo.Server;

/// <summary>
/// Lets a server speak HTTPS whose owner has no certificate: it makes its own at the first need and keeps it, for the game knows the
/// server by it from then on. One from the settings, Kestrel:Certificates:Default, goes before.
/// </summary>
internal static class HomeCertificate
{
    private const string Own = "One of your own belongs to --Kestrel:Certificates:Default:Path, and its password to --Kestrel:Certificates:Default:Password.";

    public static X509Certificate2 Get(string folder)
    {
        var file = Path.Combine(folder, "certificate.pfx");
        // An empty one was never anybody's: the disk was full when it should have been written.
        if (new FileInfo(file) is not { Exists: true, Length: > 0 }) Keep(Make(), file);
        try
        {
            return X509CertificateLoader.LoadPkcs12FromFile(file, null);
        }
        catch (CryptographicException problem)
        {
            throw new InvalidOperationException($"{file} is none that this server has made. {Own}", problem);
        }
    }

    /// <summary>The mark of the one that the settings name: a proxy may show it in this server's place.</summary>
    public static string? MarkOf(IConfiguration settings)
    {
        var given = settings.GetSection("Kestrel:Certificates:Default");
        if (given["Path"] is not { Length: > 0 } file) return null;
        using var shown = X509Certificate2.GetCertContentType(file) == X509ContentType.Pkcs12
            ? X509CertificateLoader.LoadPkcs12FromFile(file, given["Password"])
            : X509CertificateLoader.LoadCertificateFromFile(file);
        return shown.GetCertHashString(HashAlgorithmName.SHA256);
    }

    public static byte[] Make()
    {
        using var key = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        var request = new CertificateRequest("CN=Orvo server", key, HashAlgorithmName.SHA256);
        var names = new SubjectAlternativeNameBuilder();
        names.AddDnsName("localhost");
        names.AddDnsName(Environment.MachineName);
        names.AddIpAddress(IPAddress.Loopback);
        request.CertificateExtensions.Add(names.Build());
        using var certificate = request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddYears(30));
        return certificate.Export(X509ContentType.Pfx);
    }

    private static void Keep(byte[] certificate, string file)
    {
        Private.CreateFolder(Path.GetDirectoryName(file)!);
        // Aside first: what is cut short there does no harm.
        var unfinished = file + ".part";
        using (var stream = Private.Open(unfinished, FileMode.Create))
        {
            stream.Write(certificate);
            stream.Flush(flushToDisk: true);
        }
        File.Move(unfinished, file, overwrite: true);
    }
}
