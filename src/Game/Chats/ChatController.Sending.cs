using Orvo.Game.Base;
using Orvo.Game.Commands;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Online.Rooms;

namespace Orvo.Game.Chats;

// What the player says. Messages travel with cars: those for everybody with his own, a private one with the recipient's.
public sealed partial class ChatController
{
    private const string CommandMark = "/";

    private readonly SendPace pace = new(Settings.chatDelayBetweenMessages, Settings.chatRateTime, Settings.chatMaxRate);
    private float writesAgainAt;

    /// <summary>Seconds until the player can write again.</summary>
    public float Pause => MathF.Max(0, writesAgainAt - (float)Clock.Time);

    private static LerpCar? OwnCar => MatchCarSpawner.Instance?.PlayerCarLerpCar.Alive();

    /// <summary>Sends the text to the channel that is open: the room, or one other player.</summary>
    /// <returns>Whether it has gone. If not, the text stays in its field.</returns>
    public bool Send(string text)
    {
        if (string.IsNullOrWhiteSpace(text)) return false;
        if (!CurrentChannel.IsPrivate && TryCommand(text)) return true;
        if (Pause > 0) return false;
        var said = ObsceneWordsFilter.GetFilteredString(text).ToUpper(LocalizationService.Instance.Culture);
        if (!CurrentChannel.IsPrivate)
        {
            if (OwnCar is not { } own) return false;
            own.Say(said);
        }
        else if (CarOf(CurrentChannel.PartnerId) is { } partner)
        {
            partner.Whisper(said);
        }
        else
        {
            Hud?.NotificationPanel.ShowNotification(Say("chatPartnerLeft"), 2);
            return false;
        }
        BeginPause();
        return true;
    }

    /// <summary>Tells the room that the player has given somebody a present.</summary>
    public void SendGiftMessage(string recipientId, string giftId)
    {
        OwnCar?.TellGift(recipientId, giftId);
        BeginPause();
    }

    public void Invite(IEnumerable<RoomPlayer> players, int taskPointIndex, int taskIndex)
    {
        foreach (var player in players) OwnCar?.Invite(player, taskPointIndex, taskIndex);
        BeginPause();
    }

    /// <summary>Carries the text out, if it is a command that the car obeys. Any other text is a message.</summary>
    private static bool TryCommand(string text) =>
        text.StartsWith(CommandMark) && OwnCar?.Object.Get<CommandExecutor>()?.TryExecuteCommand(text.Replace(CommandMark, "").ToLowerInvariant(), isCalledFromRpc: false) == true;

    private void BeginPause() => writesAgainAt = MathF.Max(writesAgainAt, (float)Clock.Time + pace.Note(Client.ServerTime));

    private static LerpCar? CarOf(string id) => GameManager.Instance?.currentGameMode.listOfCars.Find(car => !car.IsDestroyed && car.Owner?.UserId == id);
    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
