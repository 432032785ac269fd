using Orvo.Game.Data;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

// The crown on the road. The master puts it there at first, and later a pickup may knock it off its wearer's car. When nobody comes for it, the master
// puts it back to its first place.
public sealed partial class Crown
{
    private const float SecondsUnclaimed = 15;

    private Transform[] crownSpawns = [];
    private SceneObject? crown;
    private Vector3? firstSpawnPos;
    private float timeWithoutOwner;
    private double withinReachUntil;

    /// <summary>The crown lies on the road, or did until a moment ago: a player may have taken it before he heard that another was faster.</summary>
    private bool IsWithinReach => crown is { Active: true } || crown is not null && Clock.RealTime < withinReachUntil;

    public override void Init()
    {
        base.Init();
        crownSpawns = SpotsBelow(GetGameModeData().crownSpawnsParent);
        Probes.Add("crown", () => crown is { Active: true } ? $"{crown.Transform.Position.X:0} {crown.Transform.Position.Z:0}" : "none");
    }

    // Somebody's pickup has knocked the crown off its wearer's car.
    [Remote]
    private void RemoveOwner(Vector3 place, double timestamp, CallInfo info) => Judges.WhenSeen(info, () =>
    {
        if (gameState == GameState.Ended || IsLate(timestamp) || !Judges.MayUse(Booster.BoosterType.CrownDrop, info)) return;
        if ((Holder ?? FormerHolder) is { } wearer && !Judges.WasAt(wearer, place, info, Landing.Deepest)) return;
        if (Holder is { } loser) Lose(loser, info.Sender);
        UIObject.instance?.PlayClip(Settings.looseCrownClip);
        Notify("crownDrop", SafeSeconds);
        LieDown(place, timestamp);
    });

    [Remote(From = Caller.Master)]
    private void SpawnCrown(Vector3 position, CallInfo info)
    {
        if (gameState == GameState.Ended || IsLate(info.SentAt)) return;
        if (!Judges.IsPlace(position)) return;
        firstSpawnPos = position;
        LieDown(position, info.SentAt);
    }

    [Remote(From = Caller.Master)]
    private void SetCrownPosition(Vector3 position)
    {
        if (Judges.IsPlace(position)) crown?.Transform.Position = position;
    }

    protected override void Answer(RoomPlayer asking)
    {
        base.Answer(asking);
        if (Holder is null && crown is not null) View.Call(asking, SyncDataAfterReconnectResponse, crown.Transform.Position, lastTime);
    }

    [Remote]
    private void SyncDataAfterReconnectResponse(Vector3 position, double timestamp)
    {
        if (HasAsked && gameState != GameState.Ended && !IsLate(timestamp) && Judges.IsPlace(position)) LieDown(position, timestamp);
    }

    private void ShowCrownTo(RoomPlayer player)
    {
        if (Holder is null && crown is { Active: true }) View.Call(player, SpawnCrown, crown.Transform.Position);
    }

    private void LieDown(Vector3 place, double timestamp)
    {
        lastTime = timestamp;
        TakeFromHolder();
        MatchCarSpawner.Instance?.PlayerCarTacom?.OnCrownOwnerChanged(null);
        crown ??= Template.Create("Crown")!;
        crown.Transform.Position = place;
        crown.Active = true;
        infoGameMode.TellCrownIsFree();
    }

    private void LookAfterCrown(float passed)
    {
        if (!IsMaster || crownSpawns.Length == 0) return;
        var home = firstSpawnPos ?? Draw.Of(crownSpawns).Position;
        // There is no crown yet, or its wearer has left with it.
        if (crown is not { Active: true })
        {
            View.Call(To.All, SpawnCrown, home);
            return;
        }
        timeWithoutOwner += passed;
        if (timeWithoutOwner <= SecondsUnclaimed) return;
        timeWithoutOwner = 0;
        View.Call(To.All, SetCrownPosition, home);
    }
}
