/*
 * Checks that cleared sparks vanish from the drawn batches, with the static switch for drawing
 * without a window on during the test and off after it.
 */
using Orvo.Engine.Ui;

namespace Orvo.Tests.Engine.Ui;

public sealed class SparksTests : Interface
{
    public SparksTests() => Canvas.DrawsWithoutWindow = true;

    public override void Dispose()
    {
        Canvas.DrawsWithoutWindow = false;
        base.Dispose();
    }

    [Fact]
    public void Confetti_that_is_cleared_in_its_flight_leaves_the_picture()
    {
        var sparks = Show(Kit.Sparks());
        sparks.Burst(20);
        Play(2);
        // Without this, empty batches after Clear would prove nothing.
        Assert.NotEmpty(Canvas.Batches);
        sparks.Clear();
        Play(2);
        Assert.Empty(Canvas.Batches);
    }
}
