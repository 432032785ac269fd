namespace Orvo.Game.Match.Hud;

/// <summary>A line of the room's chat, or a gift that is told there.</summary>
public sealed class Message
{
    public string text = "";
    public string nickname = "";
    public bool readed;
    /// <summary>The sender's id on the backend.</summary>
    public string playfabID = "";
    /// <summary>Room time. Who comes later hears of it late, and reads it in its place.</summary>
    public double SaidAt { get; init; }
    public bool visibility = true;
    /// <summary>Between two alone.</summary>
    public bool IsPrivate { get; init; }
    /// <summary>The player has reported it.</summary>
    public bool reported;
    /// <summary>The sender is a member of the club.</summary>
    public bool isPlayerPremium;
    // Only gifts have a recipient.
    public string recipientNickname = "";
    public string recipientId = "";
    /// <summary>Empty but for gifts.</summary>
    public string giftId = "";

    public bool IsGift => giftId.Length > 0;

    /// <summary>The player does not want to read it. A present is told in the game's words, whoever gives it.</summary>
    public bool IsHidden => !IsGift && (!visibility || reported);
}

/// <summary>An invitation to a task of the street. It stands for some seconds.</summary>
public sealed class Invite
{
    public string text = "";
    public string nickname = "";
    public string taskName = "";
    /// <summary>The sender's id on the backend, and his number in the room.</summary>
    public string senderId = "";
    public int photonPlayerId;
    public float disablingTime;
    /// <summary>The place that offers the task, and its number there.</summary>
    public int taskPointIndex;
    public int taskIndex;
    public bool isPlayerPremium;
    /// <summary>The chat was open while it stood there: it counts as unread no more.</summary>
    public bool readed;
    public double CameAt { get; } = Clock.Time;
    /// <summary>The invitation has ended before its time ran out.</summary>
    public bool IsOver { get; set; }
}

/// <summary>A row that shows an invitation, in the chat or over the road.</summary>
public interface IInvitePanel : IMortal
{
    /// <summary>Its time, from 1 to 0.</summary>
    float Left { set; }
    bool Shown { set; }

    /// <summary>Pending: the player has accepted and waits for the answer.</summary>
    void SetStateButton(bool pending);
}
