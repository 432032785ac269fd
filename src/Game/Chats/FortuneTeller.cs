using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Party;
using Orvo.Game.World.Props;

namespace Orvo.Game.Chats;

/// <summary>A tent with somebody in it who tells every visitor what awaits him.</summary>
[OnMaps("fortune teller", GameType.FreeRoam)]
public sealed class FortuneTellerDesign : MapThing
{
    private const string Teller = "fortuneTeller";
    private const int Fortunes = 12;
    /// <summary>Metres from which on the tent isn't drawn.</summary>
    private const float Sight = 220;

    protected override void Build(SceneObject thing)
    {
        PartyLooks.Put(thing, "FortuneTent").Levels = [new DetailLevel(Sight, null)];
        thing.Add<BoxCollider>(static tent => (tent.Size, tent.Center) = (new Vector3(3.6f, 3, 3.6f), new Vector3(0, 1.5f, -0.3f)));
        var sender = thing.Add<LocalMessageSender>(static sender =>
            (sender.SenderNameKey, sender.MessageKeys) = (Teller, [.. Enumerable.Range(0, Fortunes).Select(static i => $"fortune_{i}")]));
        var before = new SceneObject("Before the tent", thing);
        before.Transform.LocalPosition = new Vector3(0, 1, 4);
        before.Add<BoxCollider>(static zone => (zone.IsTrigger, zone.Size) = (true, new Vector3(7, 2, 6)));
        before.Add<CustomTriggerZone>(static zone => zone.Scope = ScopeMode.Local).OnTriggerEnterEvent += sender.SendRandomMessage;
    }
}

/// <summary>Lets a figure of the game say something that only this player reads.</summary>
public sealed class LocalMessageSender : Component
{
    private const float SecondsToRead = 7;

    private int last = -1;

    public string SenderNameKey { get; set; } = "";
    public IReadOnlyList<string> MessageKeys { get; set; } = [];

    public void SendRandomMessage()
    {
        // Never the same message twice in a row.
        var next = Draw.Int(0, MessageKeys.Count - 1);
        last = next < last || last < 0 ? next : next + 1;
        var texts = LocalizationService.Instance;
        var (name, text) = (texts.GetTextByKey(SenderNameKey), texts.GetTextByKey(MessageKeys[last]));
        if (ChatController.Instance is { } chat) chat.Tell(name, text);
        // There is no chat for a player who drives alone.
        else UIObject.instance?.NotificationPanel.ShowNotification($"{name}: {text}", SecondsToRead);
    }
}
