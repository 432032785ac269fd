using Orvo.Game.Match.Cars;

namespace Orvo.Tests.Game.Match;

public sealed class CarTrailTests
{
    [Fact]
    public void AfterAHangACarIsStillKnownWhereItWas()
    {
        var trail = new CarTrail();
        // It drives 20 m/s, hangs for five seconds, and drives on: all of this is heard at once.
        for (var at = 0.0; at < 14; at += 0.125)
            if (at is <= 4 or >= 9) trail.Add(at, new Vector3((float)(20 * at), 0, 0), new Vector3(20, 0, 0));

        Assert.Equal(4, trail.HeardBefore(8), 3);
        Assert.Equal(12, trail.HeardBefore(12), 3);
        Assert.Equal(0, trail.DistanceTo(new Vector3(60, 0, 0), 3), 3);
        Assert.Equal(180, trail.DistanceTo(new Vector3(60, 0, 0), 12), 3);
    }
}
