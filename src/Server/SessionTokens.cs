namespace Orvo.Server;

internal static class SessionTokens
{
    private const string Scheme = "Bearer ";

    /// <summary>The session that a request comes with; hub connections of browsers' kind carry it in their address.</summary>
    public static string? SessionToken(this HttpContext context)
    {
        var header = context.Request.Headers.Authorization.ToString();
        return header.StartsWith(Scheme, StringComparison.Ordinal) ? header[Scheme.Length..] : context.Request.Query["access_token"];
    }
}
