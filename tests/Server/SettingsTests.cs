using Microsoft.Extensions.Configuration;
using Orvo.Server;

namespace Orvo.Tests.Server;

public sealed class SettingsTests
{
    [Theory]
    [InlineData("--url https://0.0.0.0:5000", "There is no option --url.")]
    [InlineData("--Backend x", "There is no option --Backend.")]
    [InlineData("--urls", "--urls needs a value.")]
    [InlineData("--Backend:TestPurchases --urls http://0.0.0.0:5000", "--Backend:TestPurchases needs a value.")]
    [InlineData("5000", "\"5000\" is not understood.")]
    [InlineData("--Backend:Databse x.db", "There is no setting Backend:Databse.")]
    [InlineData("--Rooms:Prot=5001", "There is no setting Rooms:Prot.")]
    [InlineData("--Rooms:Address abc", "Rooms:Address takes a number such as 192.168.0.5, not \"abc\".")]
    [InlineData("--Voice:Port 70000", "Voice:Port takes a number up to 65535, not \"70000\".")]
    [InlineData("--urls https://0.0.0.0:5000 --Rooms:Address ::1 --backend:operatorkey=a=b --Kestrel:Certificates:Default:Path x.pfx --Logging:LogLevel:Default Warning", null)]
    public void An_option_that_nobody_reads_or_understands_is_refused(string line, string? told)
    {
        var options = line.Split(' ');
        var refusal = Record.Exception(() =>
        {
            Settings.CheckOptions(options);
            Settings.Check(new ConfigurationBuilder().AddCommandLine(options).Build());
        });
        Assert.StartsWith(told ?? "", refusal?.Message ?? "");
        Assert.Equal(told is null, refusal is null);
    }
}
