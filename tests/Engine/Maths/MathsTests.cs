/*
 * Pins down the number work of the engine: angles and rotations, damped following, curves, colours
 * and plane noise. Nothing here needs a running game; inputs go straight into the functions and
 * the results are compared with known values or fed back through the opposite function. These
 * tests fix conventions, such as the sense of a turn, that other code relies on.
 */
namespace Orvo.Tests.Engine.Numbers;

public sealed class MathsTests
{
    [Fact]
    public void Turns_follow_the_axes_of_the_game()
    {
        static void Same(Vector3 wanted, Vector3 got) => Assert.True(Vector3.Distance(wanted, got) < 1e-5f, $"{got}");
        // Angles are degrees about x, y and z. A quarter turn about y takes +Z to +X, one about x
        // takes +Z to -Y, and one about z takes +X to +Y.
        Same(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, Maths.FromAngles(0, 90, 0)));
        Same(-Vector3.UnitY, Vector3.Transform(Vector3.UnitZ, Maths.FromAngles(90, 0, 0)));
        Same(Vector3.UnitY, Vector3.Transform(Vector3.UnitX, Maths.FromAngles(0, 0, 90)));
        Assert.Equal(90, Maths.SignedAngle(Vector3.UnitZ, Vector3.UnitX, Vector3.UnitY), 3);
        // The short way round: from 10 back to 350 is -20, not 340.
        Assert.Equal(-20, Maths.DeltaAngle(10, 350), 3);
        // Compares the rotations and not the angles, since different angles can mean the same
        // turn. At 90 about x, the other two turn about the same line and can't be told apart.
        foreach (var angles in new Vector3[] { new(10, 20, 30), new(350, 200, 5), new(89, 270, 180), new(90, 40, 0), new(0, 0, 300) })
            Assert.True(Maths.Angle(Maths.FromAngles(angles), Maths.FromAngles(Maths.ToAngles(Maths.FromAngles(angles)))) < 0.1f, $"{angles}");
        // Straight up and straight down are the hard cases, as they leave no sideways direction to
        // be found from an upright axis.
        foreach (var direction in new Vector3[] { new(1, 2, 3), Vector3.UnitY, -Vector3.UnitY, new(0, 0, -5) })
            Same(Vector3.Normalize(direction), Vector3.Transform(Vector3.UnitZ, Maths.LookRotation(direction)));
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void Following_ends_at_the_same_place_at_any_frame_rate(int rate)
    {
        float value = 0, speed = 0;
        // Half a second in steps of the given rate: 15 steps at 30, 72 at 144. The speed is
        // carried from call to call, so it must be kept along with the value.
        for (var i = 0; i < rate / 2; i++) value = Maths.SmoothDamp(value, 10, ref speed, 0.3f, frameTime: 1f / rate);
        Assert.InRange(value, 8.4f, 8.7f);
        for (var i = 0; i < rate * 4; i++) value = Maths.SmoothDamp(value, 10, ref speed, 0.3f, frameTime: 1f / rate);
        Assert.Equal(10, value, 3);
    }

    [Fact]
    public void Curves_take_keys_in_any_order_and_several_at_one_time()
    {
        var curve = new Curve(new CurveKey(2, 4), new CurveKey(0, 0), new CurveKey(1, 1), new CurveKey(1, 3));
        // Of two keys at time 1, the first ends the stretch before and the second begins the one
        // after: 0.5 gives 0.5, 1 gives 3 and 1.5 gives 3.5. Outside the keys the end values hold.
        Assert.Equal([0, 0, 0.5f, 3, 3.5f, 4, 4], new float[] { -1, 0, 0.5f, 1, 1.5f, 2, 9 }.Select(curve.Evaluate));
        Assert.Equal(0, new Curve().Evaluate(3));
        Assert.Equal(2.5f, Curve.Linear(0, 0, 4, 10).Evaluate(1), 4);
        // Slopes of 1 at both keys make a straight line, so the value equals the wrapped time.
        // PingPong turns 1.25 back to 0.75; Repeat moves -0.25 on to 0.75.
        var round = new Curve(new CurveKey(0, 0, 1, 1), new CurveKey(1, 1, 1, 1)) { After = Wrap.PingPong, Before = Wrap.Repeat };
        Assert.Equal(0.75f, round.Evaluate(1.25f), 4);
        Assert.Equal(0.75f, round.Evaluate(-0.25f), 4);
        // A heavy start holds the line down for longer than a plain one.
        var plain = new Curve(new CurveKey(0, 0), new CurveKey(1, 1)).Evaluate(0.3f);
        var heavy = new Curve(new CurveKey(0, 0, OutWeight: 0.9f), new CurveKey(1, 1)).Evaluate(0.3f);
        Assert.True(heavy < plain / 2);
        var through = Curve.Through((0, 0), (1, 5), (2, 5), (3, 0));
        // The curve must pass level between the two fives without swinging above them, and must
        // not dip below 0 at the ends.
        Assert.All(Enumerable.Range(0, 31), i => Assert.InRange(through.Evaluate(i / 10f), 0, 5));
    }

    [Fact]
    public void Colours_survive_every_way_of_writing_them()
    {
        Assert.True(Color.TryParse("#FF7A1A80", out var color));
        // The hex text leaves out alpha, which is checked by itself: 0x80 is 128 of 255, or 0.502.
        Assert.Equal("FF7A1A", color.ToHex());
        Assert.Equal(0.502f, color.A, 3);
        var (hue, saturation, value) = color.ToHsv();
        Assert.Equal("FF7A1A", Color.FromHsv(hue, saturation, value).ToHex());
        Assert.Equal(0xFFFFFFFF, Color.White.ToRgba());
        Assert.All(["", "#12", "red", "#GG0000", "#123456789"], text => Assert.False(Color.TryParse(text, out _)));
    }

    [Fact]
    public void Plane_noise_is_smooth_and_keeps_the_values_that_stored_maps_were_made_with()
    {
        Assert.Equal(-1, PlaneNoise.At(Vector2.Zero), 5);
        // Exact values on purpose: another formula that is just as smooth would still no longer
        // fit the stored maps.
        Assert.Equal(0.868645f, PlaneNoise.At(new Vector2(3, -2)), 5);
        Assert.Equal(0.013009f, PlaneNoise.At(new Vector2(-7, 5), seed: 4), 5);
        // The line runs from negative to positive coordinates, so a jump where the sign changes
        // would show as well.
        Assert.All(Enumerable.Range(-300, 600), i => Assert.InRange(MathF.Abs(Across(i + 1) - Across(i)), 0, 0.05f));

        static float Across(int i) => PlaneNoise.At(new Vector2(i * 0.01f, i * 0.003f));
    }
}
