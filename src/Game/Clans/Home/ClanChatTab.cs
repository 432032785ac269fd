using Orvo.Contract.Social;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.People.Panels;
using Orvo.Game.Society.Clans;
using Orvo.Game.Widgets;
using R3;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Clans.Home;

/// <summary>What members write to each other, with the clan's news between.</summary>
public sealed class ClanChatTab : ClanTab
{
    /// <summary>Letters. What is longer than one message may be goes out in several, so some of it may arrive although the last part fails.</summary>
    private const int LongestText = 500;

    private readonly WaitingSign waiting = WaitingSign.Make(64);
    private readonly EmojiGaragePanel emojis = EmojiGaragePanel.Make();
    private readonly ClanMessagePanel panel = ClanMessagePanel.Make();
    private UnevenList<ClanMessageRow> rows = null!;
    private Component silence = null!;
    private TextInput input = null!;
    private Button send = null!;
    private bool isLoadingNames;
    /// <summary>Players whose names were already asked for, including those that the server doesn't know.</summary>
    private readonly HashSet<string> asked = [];

    private static ClanChat Chat => SocialServices.Now.Chat;

    public override void Open(ScreenVisit visit) => rows.ToEnd();

    protected override void OnWake()
    {
        this.Holds(
            Column(16, 20, name: "Chat").OnPanel().Fill().Holds(
                Area(name: "Said").Grow().Holds(
                    (rows = UnevenList(() => ClanMessageRow.Make(panel.Open), Fill, Chat.Messages.Count, "Messages")).View.Fill(),
                    waiting.Pin(Place.Middle),
                    silence = Column(16, 32, across: Align.Middle, name: "Silence").Pin(Place.Middle).Hidden().Holds(
                        Sign(Icon.Chat, Theme.Big, Theme.Muted), Text(color: Theme.Muted, align: Align.Middle).Says("clanChatSilent").Wrapped().Width(700))),
                Row(12, name: "Write").Holds(
                    input = TextInput(submitted: _ => Send(), maxLength: LongestText, name: "Clan message").Says("clanChatHint").Width(0).Grow().With(static field => field.WritesOn = true),
                    IconButton(Icon.Smile, emojis.Interact, "Emojis").Tells("emojis"),
                    send = IconButton(Icon.Send, SendAndWriteOn, "Send").Tells("clanChatSend"))),
            emojis.Pin(Place.BottomRight, -20, 110),
            panel.Hidden());
        emojis.OnEmojiSelected.Bind(emoji => TellIfUnsent(Chat.SendSmile(emoji)).ByItself("An emoji for the clan"));
        Follow(Chat.Messages.ObserveAdd().Do(added => rows.Insert(added.Index)));
        // The player has changed his clan: what he was typing was meant for the last one.
        Follow(Chat.Messages.ObserveReset().Do(_ =>
        {
            rows.Remove(0, rows.Count);
            input.SetSilently("");
        }));
        Follow(Chat.IsConnected);
        Follow(Chat.InitialFetching);
        Follow(Chat.UnreadMessagesCount);
    }

    protected override void Draw()
    {
        var isReady = Chat.IsConnected.CurrentValue && !Chat.InitialFetching.CurrentValue;
        waiting.Show(!isReady);
        send.Usable = Chat.IsConnected.CurrentValue;
        silence.Object.Active = isReady && Chat.Messages.Count == 0;
        // An older message may arrive late. If it is then the first of its day, it takes over the date from the next one.
        rows.Refresh();
        if (Chat.UnreadMessagesCount.CurrentValue > 0) Chat.MarkAsReadAll();
        LoadNames().ByItself("Names in the clan's chat");
    }

    private void Fill(ClanMessageRow row, int place)
    {
        var message = Chat.Messages[place];
        row.Show(message, place == 0 || Chat.Messages[place - 1].CreatedDate.ToLocalTime().Date != message.CreatedDate.ToLocalTime().Date);
    }

    private void SendAndWriteOn()
    {
        Send();
        input.StartTyping();
    }

    private void Send()
    {
        var typed = input.Text.Trim();
        if (typed.Length == 0) return;
        input.SetSilently("");
        SendText().ByItself("A message to the clan");

        async Task SendText()
        {
            // What was not sent comes back into the field, unless the player writes something else already.
            if (await TellIfUnsent(Chat.Send(typed)) is { Length: > 0 } rest && !IsDestroyed && input.Text.Length == 0) input.SetSilently(rest.Trim());
        }
    }

    private static async Task<string> TellIfUnsent(Task<string> sent)
    {
        var rest = await sent;
        if (rest.Length > 0) AnimationManager.ShowRefusal(ClanLabels.Say("clanChatNotSent"));
        return rest;
    }

    /// <summary>Loads the names of writers who are not known yet, such as former members.</summary>
    private async Task LoadNames()
    {
        if (isLoadingNames) return;
        var profiles = SocialServices.Now.Profile;
        string[] unknown = [.. Chat.Messages.Where(static message => message is not ChatSystemMessage).Select(static message => message.SenderId).Distinct()
            .Where(id => !profiles.TryGetProfile(id, out _) && asked.Add(id))];
        if (unknown.Length == 0) return;
        isLoadingNames = true;
        var answer = await profiles.LoadProfiles(unknown, ProfileConstraints.Default);
        isLoadingNames = false;
        if (answer.IsFailure) asked.ExceptWith(unknown);
        else if (!IsDestroyed) Refresh();
    }
}
