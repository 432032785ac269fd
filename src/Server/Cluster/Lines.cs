using System.Security.Cryptography.X509Certificates;
using Orleans.Configuration;
using Orleans.Connections.Security;

namespace Orvo.Server.Cluster;

/// <summary>Servers do for each other whatever they are asked, so nobody else gets a line to them: both ends show the same certificate.</summary>
internal static class Lines
{
    /// <summary>A machine that has much to do may need many seconds to greet another one. Whoever breaks that off and begins anew never gets a line to it.</summary>
    private static readonly TimeSpan patience = TimeSpan.FromSeconds(30);

    public static ISiloBuilder CloseLines(this ISiloBuilder silo)
    {
        silo.Configure<ConnectionOptions>(lines => lines.OpenConnectionTimeout = patience);
        silo.Services.AddOptions<SiloConnectionOptions>().Configure<Secrets>((lines, secrets) =>
        {
            var own = X509CertificateLoader.LoadPkcs12(secrets.Certificate.GetAwaiter().GetResult(), null);
            var security = new TlsOptions
            {
                LocalCertificate = own,
                HandshakeTimeout = patience,
                RemoteCertificateMode = RemoteCertificateMode.RequireCertificate,
                ClientCertificateMode = RemoteCertificateMode.RequireCertificate,
                RemoteCertificateValidation = (shown, _, _) => shown.RawDataMemory.Span.SequenceEqual(own.RawDataMemory.Span),
                OnAuthenticateAsClient = (_, line) => line.TargetHost = "orvo",
            };
            lines.ConfigureSiloInboundConnection(line => line.UseServerTls(security));
            lines.ConfigureSiloOutboundConnection(line => line.UseClientTls(security));
        });
        return silo;
    }
}
