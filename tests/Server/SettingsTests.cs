/*
 * Feeds command lines to Settings and looks at the refusal. CheckOptions sees the raw words first,
 * then Check sees the configuration built from them, and whichever throws first supplies the
 * message.
 */
using Microsoft.Extensions.Configuration;
using Orvo.Server;

namespace Orvo.Tests.Server;

public sealed class SettingsTests
{
    /// <summary>
    /// Each row holds a line and the beginning of its refusal, or null if it must pass. The last
    /// row's operator key is written in lower case and has exactly 24 characters, one of them a
    /// second equals sign that belongs to the value.
    /// </summary>
    [Theory]
    [InlineData("--url https://0.0.0.0:5000", "There is no option --url.")]
    [InlineData("--Backend x", "There is no option --Backend.")]
    [InlineData("--help", "There is no option --help. There are --urls,")]
    [InlineData("--urls", "--urls needs a value.")]
    [InlineData("--Backend:TestPurchases --urls http://0.0.0.0:5000", "--Backend:TestPurchases needs a value.")]
    [InlineData("5000", "\"5000\" is not understood.")]
    [InlineData("--Backend:Databse x.db", "There is no setting Backend:Databse.")]
    [InlineData("--Rooms:Prot=5001", "There is no setting Rooms:Prot.")]
    [InlineData("--Rooms:Address abc", "Rooms:Address takes the number of an address")]
    [InlineData("--Voice:Port 70000", "Voice:Port takes a number up to 65535.")]
    [InlineData("--urls http://localhost:5000;https://0.0.0.0:99999", "urls takes addresses")]
    [InlineData("--urls https://0.0.0.0:abc", "urls takes addresses")]
    [InlineData("--urls http://[::]:5000;http://localhost;http://*:80;http://unix:/run/orvo.sock", null)]
    [InlineData("--Backend:OperatorKey=swordfish", "Backend:OperatorKey takes a secret of 24 letters or more.")]
    [InlineData("--urls https://0.0.0.0:5000 --Rooms:Address ::1 --backend:operatorkey=a=bcdefghijklmnopqrstuvw --Kestrel:Certificates:Default:Path x.pfx --Logging:LogLevel:Default Warning", null)]
    public void An_option_that_nobody_reads_or_understands_is_refused(string line, string? told)
    {
        var options = line.Split(' ');
        var refusal = Record.Exception(() =>
        {
            Settings.CheckOptions(options);
            Settings.Check(new ConfigurationBuilder().AddCommandLine(options).Build());
        });
        Assert.StartsWith(told ?? "", refusal?.Message ?? "");
        // Needed for the rows with null, as each message starts with an empty text and the check
        // above would let a refusal through.
        Assert.Equal(told is null, refusal is null);
    }
}
