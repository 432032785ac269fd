using System.Security.Cryptography.X509Certificates;
using Orleans.Configuration;
using Orleans.Connections.Security;

namespace Orvo.Server.Cluster;

/// <summary>A server does whatever another one asks, so nobody else may connect to it: both ends have to show the same certificate.</summary>
internal static class Lines
{
    public static ISiloBuilder CloseLines(this ISiloBuilder silo)
    {
        silo.Services.AddOptions<SiloConnectionOptions>().Configure<Secrets>((lines, secrets) =>
        {
            var own = X509CertificateLoader.LoadPkcs12(secrets.Certificate.GetAwaiter().GetResult(), null);
            var security = new TlsOptions
            {
                LocalCertificate = own,
                RemoteCertificateMode = RemoteCertificateMode.RequireCertificate,
                ClientCertificateMode = RemoteCertificateMode.RequireCertificate,
                RemoteCertificateValidation = (shown, _, _) => shown.RawDataMemory.Span.SequenceEqual(own.RawDataMemory.Span),
                // The protocol wants a name. Any will do, because the certificate itself is compared.
                OnAuthenticateAsClient = (_, line) => line.TargetHost = "orvo",
            };
            lines.ConfigureSiloInboundConnection(line => line.UseServerTls(security));
            lines.ConfigureSiloOutboundConnection(line => line.UseClientTls(security));
        });
        return silo;
    }
}
