using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;

namespace Orvo.Server;

/// <summary>
/// The certificate for HTTPS when the settings name none under Kestrel:Certificates:Default. It is made once and kept, because games recognise the
/// server by it.
/// </summary>
internal static class HomeCertificate
{
    private const string Advice = "One of your own belongs to --Kestrel:Certificates:Default:Path, and its password to --Kestrel:Certificates:Default:Password.";

    public static X509Certificate2 Get(string folder)
    {
        var file = Path.Combine(folder, "certificate.pfx");
        // An empty file comes from a disk that was full when the certificate should have been written.
        if (new FileInfo(file) is not { Exists: true, Length: > 0 }) Keep(Make(), file);
        try
        {
            return X509CertificateLoader.LoadPkcs12FromFile(file, null);
        }
        catch (CryptographicException problem)
        {
            throw new InvalidOperationException($"{file} is none that this server has made. {Advice}", problem);
        }
    }

    /// <summary>The fingerprint of the certificate that the settings name, if any. A proxy in front of this server may show the same one.</summary>
    public static string? MarkOf(IConfiguration settings)
    {
        var given = settings.GetSection("Kestrel:Certificates:Default");
        if (given["Path"] is not { Length: > 0 } file) return null;
        using var shown = X509Certificate2.GetCertContentType(file) == X509ContentType.Pkcs12
            ? X509CertificateLoader.LoadPkcs12FromFile(file, given["Password"])
            : X509CertificateLoader.LoadCertificateFromFile(file);
        return shown.GetCertHashString(HashAlgorithmName.SHA256);
    }

    /// <summary>Makes a certificate that nobody has signed. Servers of one database show each other one of these, too.</summary>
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
        // Written to another file first, so that an interruption leaves no half certificate.
        var unfinished = file + ".part";
        using (var stream = Private.Open(unfinished, FileMode.Create))
        {
            stream.Write(certificate);
            stream.Flush(flushToDisk: true);
        }
        File.Move(unfinished, file, overwrite: true);
    }
}
