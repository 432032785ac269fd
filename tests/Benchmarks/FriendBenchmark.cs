/*
 * Turns one-word orders into actions of the local player's character and reports the people in the
 * scene as one line of text. The base class enters the room, calls Begin once, then passes orders
 * to Obey and prints Look about once a second. FriendsBenchmark splits that line at semicolons and
 * spaces, so its format must match what is parsed there.
 */
using System.Globalization;
using Orvo.Contract;
using Orvo.Engine.Input;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.People;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Benchmarks;

/// <summary>One of those who meet for <see cref="FriendsBenchmark"/>: he drives, gets out, walks, dances, and rides along with the first of them.</summary>
internal sealed class FriendBenchmark : GuestBenchmark
{
    public const string Only = "friend";

    public override string Name => Only;
    protected override GameType Mode => GameType.FreeRoam;
    protected override Maps Map => Maps.Skilltest;

    private static LerpCharacter? Self => MatchPeople.Instance?.Player;

    protected override void Begin()
    {
        Scenes.Load(nameof(Maps.Skilltest));
        // Plays frames until the player exists and drives; a null Self does not match either.
        Until(static () => Self is { IsDriver: true });
    }

    protected override void Obey(string order)
    {
        switch (order)
        {
            // The key stays down after "go" until "stop" releases it.
            case "go" or "stop": Devices.Feed(Key.W, order == "go"); break;
            case "walk": Self!.EnterWalkingState(forceEnter: true); break;
            case "dance": Self!.PlayAnimation(CharacterAnimationGroup.Dance, 0); break;
            case "ride": Self!.EnterPassengerState(RoomClient.Current.Room!.Players.First(static player => player.Name == "GUEST 0"), placeId: 0); break;
        }
    }

    /// <summary>
    /// Sorted by player number because the sights are compared position by position.
    /// </summary>
    protected override string Look() =>
        string.Join(';', Scenes.All<LerpCharacter>().Where(static one => one.IsInitialized).OrderBy(static one => one.Owner?.Number).Select(Tell));

    private static string Tell(LerpCharacter one)
    {
        // An animator without renderers to watch never pauses, so people move here though nothing is drawn.
        one.AnimationController.Animator.Shows = [];
        var (doing, thing) = one switch
        {
            { IsDriver: true } => ("drives", one.OwnerCar.Transform),
            { IsPassenger: true } => ($"rides-with-{one.PassengerDriver?.Number}", one.PassengerDriverCar?.Transform ?? one.Transform),
            _ => (one.AnimationController.Animator.State?.Name.StartsWith("Dance") == true ? "dances" : "walks", one.Transform),
        };
        // What he does must contain no space, since words 2 and 3 are parsed as coordinates: "2
        // walks 4.0 7.5".
        return string.Create(CultureInfo.InvariantCulture, $"{one.Owner?.Number} {doing} {thing.Position.X:0.0} {thing.Position.Z:0.0}");
    }
}
