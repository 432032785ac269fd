using Orvo.Contract;
using Orvo.Game.Account;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Party;

// While a special event runs, the well throws out pumpkins too. A player who takes one gets its points at once.
public sealed partial class Hunt
{
    private const float ChanceOfPumpkin = 0.49f;
    private const int PumpkinIds = 1000;

    private readonly Dictionary<int, Pumpkin> spawnedPumpkins = [];

    // Pumpkins that the player has taken. One that he took while his connection was down still lies there for the others.
    private readonly HashSet<int> hadPumpkins = [];
    /// <summary>The points that pumpkins have brought the player in this match.</summary>
    private int pumpkin;

    internal void Earn(int points)
    {
        pumpkin += points;
        Earnings.Now.Add(Currency.SP, points);
        Earnings.Now.Send().ByItself();
        UIObject.instance?.NotificationPanel.ShowCurrencyNotification(Currency.SP, points);
    }

    /// <summary>The master lets the well throw out a pumpkin for all, about every second time.</summary>
    private void SpawnPumpkinRequest()
    {
        if (!Draw.Chance(ChanceOfPumpkin)) return;
        int id;
        do id = Draw.Int(0, PumpkinIds);
        while (spawnedPumpkins.ContainsKey(id));
        View.Call(To.All, SpawnPumpkin, id, Landing.Near(well.Transform.Position, Spread));
    }

    /// <summary>Tells a player who was away which pumpkins lie there now, as some have come and gone meanwhile.</summary>
    private void TellPumpkins(RoomPlayer asking)
    {
        foreach (var (id, thing) in spawnedPumpkins) View.Call(asking, TellPumpkin, id, thing.Spot);
        View.Call(asking, KeepPumpkins, spawnedPumpkins.Keys.ToArray());
    }

    [Remote(From = Caller.Master)]
    private void TellPumpkin(int id, Vector3 position)
    {
        if (!hadPumpkins.Contains(id)) ThrowPumpkin(id, position);
    }

    /// <summary>Removes all pumpkins but these: the others were taken while this player was away.</summary>
    [Remote(From = Caller.Master)]
    private void KeepPumpkins(int[] ids)
    {
        foreach (var (id, thing) in spawnedPumpkins)
            if (!ids.Contains(id) && spawnedPumpkins.Remove(id)) thing.FlyInto(null);
    }

    // An earlier pumpkin, which the player has taken, may have had the same number.
    [Remote(From = Caller.Master)]
    private void SpawnPumpkin(int id, Vector3 position)
    {
        hadPumpkins.Remove(id);
        ThrowPumpkin(id, position);
    }

    private void ThrowPumpkin(int id, Vector3 position)
    {
        if (spawnedPumpkins.Count < PumpkinIds && Judges.IsPlace(position)) well.Open(() =>
        {
            if (spawnedPumpkins.ContainsKey(id)) return;
            var thrown = spawnedPumpkins[id] = Template.Create<Pumpkin>("NewBoosters/Pumpkin")!;
            thrown.Throw(id, well.Mouth, position);
        });
    }

    /// <summary>Somebody has taken a pumpkin.</summary>
    [Remote]
    private void GetPumpkin(int pumpkinId, int ownerId, CallInfo info) => Judges.WhenSeen(info, () =>
    {
        var car = Manager.GetPlayerCar(info.Sender);
        if (ownerId != info.Sender.Number || !spawnedPumpkins.TryGetValue(pumpkinId, out var taken)
            || !Judges.WasAt(car, taken.Transform.Position, info, Spread)) return;
        spawnedPumpkins.Remove(pumpkinId);
        if (info.Sender.IsLocal) hadPumpkins.Add(pumpkinId);
        taken.FlyInto(car?.Transform);
    });
}
