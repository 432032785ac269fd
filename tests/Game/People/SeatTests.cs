/*
 * Tests how a car's seats are chosen and shared, and how a walker's pose is packed. Seats builds
 * an offline room and a car whose config lists the given poses; Seat numbers a pose by its X
 * position, so that the order of the offered seats can be read from their places. Tuning decides
 * which seats are offered, and the player's number decides who gets a contested one.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.People.Seats;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Game.People;

/// <summary>Which seats a car offers, and how a walker's pose is sent.</summary>
public sealed class SeatTests : FreshGame
{
    private const string Model = "SEATS";

    /// <summary>
    /// Roof 1 puts seat 10 in the place of seat 0 and adds seat 20, which gives 10 1 20. Kit 2 puts
    /// 11 in the place of 1. Seat 12 never appears, since it would replace a seat 7 that the car
    /// does not have.
    /// </summary>
    [Theory]
    [InlineData(0, 0, "0 1")]
    [InlineData(2, 0, "0 11")]
    [InlineData(0, 1, "10 1 20")]
    // With a body kit, the roof does not count.
    [InlineData(3, 1, "0 1")]
    public void Kits_and_roofs_change_the_seats(int kit, int roof, string seats)
    {
        // Each seat's number is also its place. OverrideId names the seat whose place another one takes.
        var placement = Seats(
            Seat(0), Seat(1),
            Seat(10, pose => (pose.IsOverride, pose.OverrideData) = (true, [new() { TuningType = TunningType.roof, TuningId = 1, OverrideId = 0 }])),
            Seat(11, pose => (pose.IsOverride, pose.OverrideData) = (true, [new() { TuningType = TunningType.bKit, TuningId = 2, OverrideId = 1 }])),
            Seat(12, pose => (pose.IsOverride, pose.OverrideData) = (true, [new() { TuningType = TunningType.roof, TuningId = 1, OverrideId = 7 }])),
            Seat(20, pose => (pose.IsOnlyFor, pose.OnlyForData) = (true, [new() { TuningType = TunningType.roof, TuningId = 1 }])));
        var skin = placement.Object.Get<CarSkin>()!;
        skin.Choose(skin.Look.With(TunningType.bKit, kit).With(TunningType.roof, roof));
        Assert.Equal(seats, string.Join(' ', placement.GetSortedPositions(SkinType.Male).Select(static seat => seat.PointTRS.position.x)));
        Assert.Empty(placement.GetSortedPositions(SkinType.Female));
    }

    /// <summary>
    /// In the first case 5 comes too late; in the second 2 pushes out 5, who was heard first. Both
    /// must end with player 2 in seat 1.
    /// </summary>
    [Theory]
    [InlineData(2, 5)]
    [InlineData(5, 2)]
    public void When_two_players_take_a_seat_at_once_the_lower_number_keeps_it_whoever_is_heard_first(int first, int second)
    {
        var placement = Seats(Seat(0), Seat(1));
        var room = RoomClient.Current.Room!;
        placement.SetPlaceBusy(1, room.PlayerNumbered(first));
        placement.SetPlaceBusy(1, room.PlayerNumbered(second));
        // Player 5 does not hold the seat, so his leaving must not free it for others.
        placement.SetPlaceFree(1, room.PlayerNumbered(5));
        // There is no seat 2, and such a seat counts as taken.
        Assert.Equal((2, false, true), (placement.GetPassenger(1)?.Number, placement.GetPlaceStatus(0), placement.GetPlaceStatus(2)));
        placement.SetPlaceFree(1, room.PlayerNumbered(2));
        Assert.False(placement.GetPlaceStatus(1));
    }

    [Fact]
    public void A_walkers_pose_fits_in_16_bytes_and_is_exact_to_five_centimetres()
    {
        var world = new WorldRanges(new Bounds(new Vector3(-4000, -200, -4000), new Vector3(4000, 600, 4000)));
        // The fixed seed gives the same 2000 poses on each run, so a failure can be repeated.
        var (dice, packet) = (new Random(3), new PacketWriter());
        for (var i = 0; i < 2000; i++)
        {
            var place = new Vector3(dice.Next(-4000, 4000), dice.Next(-200, 600), dice.Next(-4000, 4000));
            var turn = Maths.FromAngles(0, dice.NextSingle() * 360, 0);
            // Clearing the packet first makes its length that of one pose. The place is written
            // before the turn and has to be read in that order, as both reads move the same reader
            // on.
            world.Write(packet.Clear(), place);
            PackedRotation.Write(packet, turn);
            Assert.True(packet.Length <= 16);
            var reader = new PacketReader(packet.Written);
            Assert.True(Vector3.Distance(place, world.Read(ref reader)) < 0.05f);
            Assert.True(Maths.Angle(turn, PackedRotation.Read(ref reader)) < 0.2f);
        }
    }

    private static DriverPosition Seat(int number, Action<DriverPosition>? change = null)
    {
        var pose = new DriverPosition { PointTRS = new TRS(new Vector3(number, 0, 0), Quaternion.Identity) };
        change?.Invoke(pose);
        return pose;
    }

    /// <summary>
    /// The first calls set up a room, since players are looked up in it and the view id is reserved
    /// by its client. The config has to be in Assets before the skin chooses the model, and the
    /// skin has to have chosen before the placement is given it.
    /// </summary>
    private static PassengerPlacement Seats(params List<DriverPosition> seats)
    {
        var client = RoomClient.Current;
        client.Offline = true;
        client.CreateRoom("ROOM", new RoomOptions(), []);
        Play(3);
        // The number of seats is part of the model's name, so that lists of 6 and 2 seats get the
        // names SEATS6 and SEATS2 and are not mistaken for each other.
        Assets.Add($"CarConfigs/{Model}{seats.Count}", () => new CarConfig($"{Model}{seats.Count}") { PassengerPositions = seats }.ToJson());
        var car = new SceneObject("Car");
        car.Add<NetworkView>().Id = client.ReserveViewId();
        var skin = car.Add<CarSkin>();
        skin.Choose(CarLook.Stock($"{Model}{seats.Count}"));
        var placement = car.Add<PassengerPlacement>();
        ((ICarFitting)placement).Init(skin);
        return placement;
    }
}
