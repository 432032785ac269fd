/*
 * Checks a router on its cable, a rope, jump pads, a talker and the sound of a jump. The router
 * and the pads need ground and running time, while the rope is moved by calling Step and the pitch
 * is a plain function. The talker speaks to whatever Current<IMatchChat>.It holds, so its test
 * first puts the private Chat there, which keeps the texts in Heard.
 */
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.World.Ropes;
using Orvo.Game.World.Shows;
using Orvo.Game.World.Stunts;
using Orvo.Tests.Game.Car;

namespace Orvo.Tests.Game.World;

/// <summary>What stands beside the roads and does something.</summary>
public sealed class SceneryTests : TestTrack
{
    private readonly Chat chat = new();

    [Fact]
    public void A_router_that_is_pushed_too_far_loses_its_cable_and_is_back_ten_seconds_later()
    {
        Ground();
        var design = new RouterDesign { At = new TRS(new Vector3(0, 0, 6), Quaternion.Identity), Socket = new TRS(Vector3.Zero, Quaternion.Identity) };
        var box = design.Stand().Get<Router>()!.Box;
        PlaySeconds(1);
        // Twice 29 m, so that a box that creeps back or adds up its pushes would show. The cable
        // gives way between 29 and 31 m from the box's place.
        Assert.Equal((29, 29), (Push(29), Push(29)));
        Push(31);
        // With the half second in Push this makes 9.5 s, shortly before the ten are over. The next
        // wait goes to 11 s.
        PlaySeconds(9);
        Assert.Equal(31, Away());
        PlaySeconds(1.5);
        Assert.Equal(0, Away());

        int Push(float metres)
        {
            box.Place(new Vector3(0, 0.02f, 6 + metres), Quaternion.Identity);
            PlaySeconds(0.5);
            return Away();
        }

        // Whole metres hide the few centimetres by which the box settles.
        int Away() => (int)MathF.Round(Vector3.Distance(box.Position, new Vector3(0, 0, 6)));
    }

    [Fact]
    public void A_rope_follows_its_ends_lies_on_the_ground_and_comes_to_rest()
    {
        var rope = new Rope(new Vector3(0, 1, 0), new Vector3(0, 0.3f, 6), 20, radius: 0.05f);
        // Draws the far end out from 6 to 25 m, 0.1 m in 0.02 s, which is 5 m/s.
        for (var end = 6f; end < 25; end += 0.1f) rope.Step(new Vector3(0, 1, 0), new Vector3(0, 0.3f, end), ground: 0, 0.02f);
        // Both ends now stand still. The rope has at most 1500 steps, 30 seconds of its time, to
        // come to rest.
        for (var step = 0; step < 1500 && rope.IsMoving; step++) rope.Step(new Vector3(0, 1, 0), new Vector3(0, 0.3f, 25), ground: 0, 0.02f);
        Assert.False(rope.IsMoving);
        // The ground is at 0 and the points are the middle of the rope, so they stay at least its
        // radius of 0.05 above it.
        Assert.All(rope.Points, static point => Assert.True(point.Position.Y >= 0.05f));
        Assert.True(rope.Points[10].Position.Y < 0.1f, $"Its middle hangs at {rope.Points[10].Position.Y}.");
        // A length of 25 m over some twenty links is about 1.25 m for one. Links far from that
        // would mean that the rope bunches up or is torn at one end.
        for (var i = 1; i < 20; i++) Assert.InRange(Vector3.Distance(rope.Points[i - 1].Position, rope.Points[i].Position), 1.1f, 1.6f);
    }

    [Fact]
    public void Two_jump_pads_in_a_row_push_as_one_and_leave_the_car_as_it_was()
    {
        Ground();
        var car = Car();
        // How steady the car is in the air. A pad changes it for the length of the jump.
        car.Tacom.perk210Value = 5;
        var pads = new[] { Pad(), Pad() };
        car.RigidBody.Velocity = new Vector3(0, 0, -10);
        // The car drives towards -z, against the way the pad throws, and must keep going.
        pads[0].Throw(car);
        Play(5);
        Assert.True(car.RigidBody.Velocity.Z < -5, "The pad threw a car that came from the front.");

        car.RigidBody.Velocity = new Vector3(0, 0, 10);
        pads[0].Throw(car);
        PlaySeconds(0.5);
        // The first jump is only half a second old. A second pad that took the changed perk for
        // the car's own would later put the wrong value back.
        pads[1].Throw(car);
        Assert.NotEqual(5, car.Tacom.perk210Value);
        Play();
        Assert.True(car.showChromaticAbberation);
        PlaySeconds(1.5);
        // Starts from 10 m/s and leaves an upper bound, so two pads must not throw much farther
        // than one after the other is meant to.
        Assert.InRange(car.RigidBody.Velocity.Z, 30, 42);
        Assert.Equal((5, false), (car.Tacom.perk210Value, car.showChromaticAbberation));

        pads[0].Throw(car);
        // Puts the car back in the middle of a jump, which has to end the push and give back the
        // perk.
        car.Respawn(new Transformation(Vector3.Zero, Quaternion.Identity));
        PlaySeconds(1);
        Assert.True(car.RigidBody.Velocity.Length() < 0.5f, "The car was still thrown after it was put back on the road.");
        Assert.Equal(5, car.Tacom.perk210Value);

        static JumpPad Pad() => new SceneObject("Pad").Add<JumpPad>(static pad => (pad.AccelerationForce, pad.UseCatPerk) = (20, true));
    }

    [Fact]
    public void A_talker_says_everything_at_once_or_one_line_each_time()
    {
        Current<IMatchChat>.It = chat;
        var talker = new SceneObject("Talker").Add<ChatMessagesSender>(static talker => (talker.senderNameKey, talker.messageKeys) = ("continue", ["yes", "no", "wait"]));
        talker.DisplayMessages();
        PlaySeconds(3);
        // A second call three seconds after the first must add no line: nine seconds later there
        // are still only three.
        talker.DisplayMessages();
        PlaySeconds(6);
        Assert.Equal(Texts("yes", "no", "wait"), chat.Heard);
        talker.mode = ChatMessagesSender.Mode.SendOneByOne;
        // No time passes between the visits, so a line is said within the call itself. The fourth
        // visit begins again with the first line.
        for (var visit = 0; visit < 4; visit++) talker.DisplayMessages();
        Assert.Equal(Texts("yes", "no", "wait", "yes", "no", "wait", "yes"), chat.Heard);

        static IEnumerable<string> Texts(params string[] keys) => keys.Select(LocalizationService.Instance.GetTextByKey);
    }

    /// <summary>
    /// While the car falls, the share goes from 1 at the apex down to 0 at a height of 1: from 11,
    /// a height of 6 is 5 of 10 metres, so 0.5. An apex below 1 gives 0, and a car that still rises
    /// gives 1.
    /// </summary>
    [Theory]
    [InlineData(6, 11, true, 0.5f)]
    [InlineData(1, 11, true, 0)]
    [InlineData(6, 6, false, 1)]
    [InlineData(0.4f, 0.6f, true, 0)]
    public void The_sound_of_a_jump_sinks_with_the_car(float height, float apex, bool isFalling, float share) =>
        Assert.Equal(share, JumpSound.Pitch(height, apex, isFalling), 3);

    /// <summary>Hears what is said to the player.</summary>
    private sealed class Chat : IMatchChat
    {
        public bool IsWriting => false;
        public List<string> Heard { get; } = [];

        /// <summary>
        /// Keeps the text and drops the name, as only the lines are compared.
        /// </summary>
        public void Tell(string nickname, string text) => Heard.Add(text);
        public void OnPlayerConnected(Online.Rooms.RoomPlayer player) { }
        public void DeletePlayersChat(string userId) { }
        public void Open(bool isFinish) { }
        public void Close() { }
        /// <summary>
        /// No test here expects an invitation, so one fails loudly, while the other messages are
        /// passed over.
        /// </summary>
        public void Invite(IEnumerable<Online.Rooms.RoomPlayer> players, int taskPointIndex, int taskIndex) => throw new NotSupportedException();
        public void Forget(Invite invite) { }
        public void OnMessageRecieved(string message, Online.Rooms.CallInfo info) { }
        public void OnPrivateMessageRecieved(string message, Online.Rooms.CallInfo info) { }
        public void OnInviteRecieved(int taskPointIndex, int taskIndex, Online.Rooms.CallInfo info) { }
        public void OnSendGiftMessage(string recipientId, string giftId, Online.Rooms.CallInfo info) { }
        public void AddPlayersChat(Orvo.Game.Match.Cars.LerpCar car) { }
    }
}
