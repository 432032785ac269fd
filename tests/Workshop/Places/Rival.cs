using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Tests.Workshop.Places;

/// <summary>Another player in the room, whom a test leads: what he says comes from a game of his own. His car stands wherever the test puts it.</summary>
public sealed class Rival(RoomClient client) : IDisposable
{
    private Match? match;
    private Standing? standing;

    public RoomClient Client => client;

    /// <summary>Called when somebody who is back in the room, or late, asks this player how things stand; told who it is.</summary>
    public Action<RoomPlayer>? Asked { private get; set; }

    /// <summary>The numbers of the players whose results he has heard.</summary>
    public List<int> Results { get; } = [];

    /// <summary>How often he has heard that a player refuses what was handed over.</summary>
    public int Refusals { get; private set; }

    /// <summary>His car, as the player sees it.</summary>
    public LerpCar? Car => GameManager.Instance?.currentGameMode.listOfCars.Find(car => !car.IsDestroyed && car.Owner?.Number == Client.LocalPlayer.Number);

    /// <summary>The car of a course in which he has last seen the player drive.</summary>
    public string? SeenCar { get; private set; }

    public RoomPlayer Player(RoomPlayer other) => Client.Room!.Find(other.Number)!;

    public void Say(Receivers to, string call, params object?[] values) => Client.Run(() => Game.Call(to, call, values));

    /// <summary>Says something through somebody's car, or another thing that both games have.</summary>
    public void SayOf(NetworkComponent thing, Receivers to, string call, params object?[] values) => Client.Run(() =>
    {
        var view = new SceneObject("Copy").Add<NetworkView>();
        view.Id = thing.View.Id;
        view.Call(to, call, values);
        view.Object.Destroy();
    });

    /// <summary>Brings his car into the match. The map must be loaded everywhere by then.</summary>
    public void BringCar(Vector3 place) => Client.Run(() =>
    {
        var car = standing = new SceneObject("Rival").Add<NetworkView>().Object.Add<Standing>();
        (car.Place, car.World, car.View.Id) = (place, new WorldRanges(SettingMapBorders.Instance!.bounds), Client.ReserveViewId());
        Game.Call(To.AllKept, "SpawnOnNetwork", place, Quaternion.Identity, new object?[] { "", CarList.All[1].Id }, car.View.Id, Client.ReserveViewId(), false);
    });

    public void SayOfOwnCar(Receivers to, string call, params object?[] values) => Client.Run(() => standing!.View.Call(to, call, values));

    public void MoveCar(Vector3 place) => standing!.Place = place;

    /// <summary>Whether he tells nothing of his car, though all else that he says is heard.</summary>
    public bool HidesCar { set => standing!.IsSilent = value; }

    /// <summary>The speed that he tells; null for the one with which the test moves his car.</summary>
    public Vector3? ToldSpeed { set => standing!.ToldSpeed = value; }

    /// <summary>Tells how far along the route he is, from 0 to 1 over all laps.</summary>
    public void TellWay(float share) => standing!.Way = share;

    public void Dispose() => Client.Dispose();

    // What he has of the match goes with its scene, and is made anew in the next one.
    private NetworkView Game
    {
        get
        {
            if (match.Alive() is null)
            {
                match = new SceneObject("Game").Add<NetworkView>().Object.Add<Match>();
                (match.Player, match.View.Id) = (this, SceneViews.Match);
            }
            return match!.View;
        }
    }

    private sealed class Match : NetworkComponent
    {
        public Rival Player { get; set; } = null!;

        [Remote]
        private void SyncDataAfterReconnectRequest(CallInfo info) => Player.Asked?.Invoke(info.Sender);

        [Remote]
        private void ChangingRemotePlayersCar(string id) => Player.SeenCar = id;

        [Remote]
        private void TellRefusal(RoomPlayer owner, double timestamp) => Player.Refusals++;

        [Remote]
        private void SyncEndData(PropertyTable data, CallInfo info) => Player.Results.Add(info.Sender.Number);
    }

    private sealed class Standing : NetworkComponent, IObserved
    {
        private readonly PacketWriter packet = new();
        private (Vector3 Place, double At)? before;

        public bool IsSilent { get; set; }
        public Vector3? ToldSpeed { get; set; }
        public Vector3 Place { get; set; }
        public WorldRanges World { get; set; }
        public float Way { get; set; }

        public ReadOnlySpan<byte> WriteState()
        {
            if (IsSilent) return [];
            var now = View.Client.ServerTime;
            var speed = before is { } last && now > last.At ? (Place - last.Place) / (float)(now - last.At) : Vector3.Zero;
            before = (Place, now);
            // Where the distance driven decides the places, each car tells its own.
            float? way = GameManager.Instance is { Card.TellsWay: true } && PathManager.instance is not null ? Way : null;
            // No pedal is down.
            new CarState { Controls = 16, Position = Place, Rotation = Quaternion.Identity, Velocity = ToldSpeed ?? speed, PathValue = way }
                .Write(packet.Clear(), World);
            return packet.Written;
        }

        public void ReadState(ReadOnlySpan<byte> state, double sentAt) { }

        [Remote]
        private void AskTACOM(RoomPlayer asking) => View.Call(asking, "SendTACOM", 1f, 100f, 100f, 100f, 100f);
    }
}
