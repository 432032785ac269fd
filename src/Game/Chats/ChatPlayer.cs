using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Match;
using Orvo.Game.Society;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Chats;

/// <summary>A player of the room, listed beside its chat. A press opens what can be done with him.</summary>
internal sealed class ChatPlayer : Component
{
    private const float Height = 84;

    private RoomPlayer player = null!;
    private Label nickname = null!, friend = null!, voiceSign = null!, gone = null!;
    private PlayerClanTagView clan = null!;
    private CareerRank rank = null!;
    private Badge unread = null!;
    private Flow likes = null!;

    /// <summary>How many of his private messages wait to be read.</summary>
    public int Unread { set => unread.Count = value; }

    /// <summary>He is listed only because his private messages can still be read.</summary>
    public bool HasLeft { get; private set; }

    public static ChatPlayer Make(RoomPlayer player, Action chosen)
    {
        var made = Row(12, (14, 0), name: $"Player {player.Number}").Height(Height).On(Theme.Raised, Theme.CardRadius, 2, catches: true).Object.Add<ChatPlayer>();
        made.player = player;
        // The player's own row has another colour, and opens nothing.
        if (player.IsLocal) made.Object.Get<Image>()!.Color = Color.Lerp(Theme.Raised, Theme.Accent, 0.22f);
        else made.Object.Add<Button>().And<Button, NoFocusWhileTyping>().Clicked.Bind(_ => chosen());
        made.Holds(
            made.rank = CareerRank.Make(52),
            Column(0, across: Align.Start).Grow().Holds(
                Row(8).Holds(
                    made.nickname = Text().With(static label => (label.Plain, label.Overflow, label.RectOf().MaxWidth) = (true, Overflow.Dots, 210)),
                    made.friend = Sign(Icon.Person, Theme.Small, Theme.Good, "Friend"),
                    made.voiceSign = Sign(Icon.Sound, Theme.Normal, Theme.Accent, "Speaks").Hidden()),
                made.clan = PlayerClanTagView.Make(Theme.Small),
                made.gone = Text(size: Theme.Small, color: Theme.Muted).Says("chatPartnerLeft").Hidden()),
            made.likes = Row(0, along: Align.End, name: "Likes"),
            made.unread = Badge(0));
        Current<IMatchLikes>.It?.AddHeart(player, made.likes);
        return made;
    }

    /// <summary>Shows him as he is now: his name, clan, level and whether he is a friend may have changed.</summary>
    public void Show(bool hasLeft)
    {
        HasLeft = gone.Object.Active = hasLeft;
        likes.Object.Active = !hasLeft;
        var isPremium = player.GetPropertyOfType<bool>("premium");
        var tag = player.GetClanTag();
        nickname.Text = ChatController.NameOf(player);
        nickname.Color = isPremium ? OrvoSettings.Instance.clubMembershipNickColor : Theme.Text;
        friend.Object.Active = Friendships.Has(player.UserId);
        clan.SetActive(tag.Length > 0 && !hasLeft);
        clan.SetTagText(tag);
        rank.SetRankSprite(Assets.Load<SpriteAtlas>("Career/CareerRank_Atlas")?[$"Rank_{player.GetPropertyOfType<int>("careerMedal")}"],
            player.GetPropertyOfType<int>("careerLevel"));
    }

    protected override void OnFrame()
    {
        var voice = GameManager.Instance?.VoiceOf(player);
        voiceSign.Object.Active = voice is { SpeechDetected: true } or { IsMuted: true };
        if (voice is not null) voiceSign.Text = voice.IsMuted ? Icon.Mute : Icon.Sound;
    }
}
