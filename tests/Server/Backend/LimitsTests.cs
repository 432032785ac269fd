using System.Net;
using Microsoft.AspNetCore.Http;
using Orvo.Server.Backend;

namespace Orvo.Tests.Server.Backend;

public sealed class LimitsTests
{
    /// <summary>A home with IPv6 gets up to 256 networks: it must not get 256 times as many accounts, or reporters.</summary>
    [Theory]
    [InlineData(64, "2001:db8:1:4501::7", "2001:db8:1:4501:9:9:9:9", "2001:db8:1:4502::7")]
    [InlineData(56, "2001:db8:1:4501::7", "2001:db8:1:45ff::7", "2001:db8:1:4601::7")]
    [InlineData(48, "2001:db8:1:4501::7", "2001:db8:1:ffff::7", "2001:db8:2:4501::7")]
    [InlineData(48, "192.0.2.7", "::ffff:192.0.2.7", "192.0.2.8")]
    public void Addresses_with_the_same_beginning_count_as_one(int bits, string address, string same, string other)
    {
        Assert.Equal(Source(address), Source(same));
        Assert.NotEqual(Source(address), Source(other));

        IPAddress Source(string from) => Limits.Source(new DefaultHttpContext { Connection = { RemoteIpAddress = IPAddress.Parse(from) } }, bits);
    }
}
