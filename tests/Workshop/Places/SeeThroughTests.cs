using Orvo.Contract;
using Orvo.Engine.Graphics;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Match;
using Orvo.Game.Match.Modes;
using Orvo.Workshop.Mapmaking;

namespace Orvo.Tests.Workshop.Places;

/// <summary>What stands between a parked car and the camera behind it.</summary>
public sealed class SeeThroughTests : RoomGame
{
    private static List<Gap> Gaps => Tarvo_Camera.Instance!.thisCam.Gaps;

    [Fact]
    public void Firs_and_awnings_behind_a_parked_car_fade_except_from_photographs()
    {
        Begin<FreeRoam>(Maps.Detroit_Winter, GameType.FreeRoam);
        var car = MatchCarSpawner.Instance!.PlayerCarController!;
        foreach (var fir in MapWorkshop.Get("Detroit_Winter").Props.Where(static prop => prop is { Kind: "lit fir", Place: { X: 10.6f, Z: > 300 } }).Take(2))
        {
            // Its tail points at the fir.
            car.Respawn(new Transformation(fir.Place - 3.6f * Vector3.UnitX, Maths.FromAngles(0, -90, 0)));
            Play(2);
            Assert.Contains(Gaps, gap => gap.Presence == 0 && Vector3.Distance(gap.Middle, fir.Place) < fir.Size * 3);
        }
        // A row of shops.
        car.Respawn(new Transformation(new Vector3(-11, 0.7f, 355), Maths.FromAngles(0, 90, 0)));
        Play(2);
        Assert.Contains(Gaps, static gap => gap is { Presence: 0, Extents.X: > 5, Middle: { X: < -13, Y: > 2.4f } });

        // The flying camera, which takes the photographs.
        Tarvo_Camera.Instance!.ChangeCamera(5);
        Play(1);
        Assert.Empty(Gaps);
    }
}
