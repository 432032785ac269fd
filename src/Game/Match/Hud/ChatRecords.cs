namespace Orvo.Game.Match.Hud;

/// <summary>A line of the room's chat, or a gift that is announced there.</summary>
public sealed class Message
{
    public string text = "";
    public string nickname = "";
    public bool readed;
    /// <summary>The sender's id on the backend.</summary>
    public string playfabID = "";
    /// <summary>Room time at which it was said. A player who joins later receives it late; this time puts it in its right place.</summary>
    public double SaidAt { get; init; }
    /// <summary>False while the player has hidden all messages of this sender.</summary>
    public bool visibility = true;
    /// <summary>Only the sender and one other player can read it.</summary>
    public bool IsPrivate { get; init; }
    /// <summary>The player has reported it.</summary>
    public bool reported;
    /// <summary>The sender is a member of the club.</summary>
    public bool isPlayerPremium;
    // Only gifts have a recipient.
    public string recipientNickname = "";
    public string recipientId = "";
    /// <summary>Empty unless this is a gift.</summary>
    public string giftId = "";

    public bool IsGift => giftId.Length > 0;

    /// <summary>The player does not want to read it. Gifts are never hidden: their text is the game's own, whoever gives them.</summary>
    public bool IsHidden => !IsGift && (!visibility || reported);
}

/// <summary>An invitation to a task of the street. It is shown for some seconds.</summary>
public sealed class Invite
{
    public string text = "";
    public string nickname = "";
    public string taskName = "";
    /// <summary>The sender's id on the backend.</summary>
    public string senderId = "";
    /// <summary>The sender's number in the room.</summary>
    public int photonPlayerId;
    /// <summary>Seconds for which it is shown.</summary>
    public float disablingTime;
    /// <summary>The place that offers the task.</summary>
    public int taskPointIndex;
    /// <summary>The task's number among those of that place.</summary>
    public int taskIndex;
    public bool isPlayerPremium;
    /// <summary>The player has seen it in the open chat, so it no longer counts as unread.</summary>
    public bool readed;
    public double CameAt { get; } = Clock.Time;
    /// <summary>The invitation has ended before its time ran out.</summary>
    public bool IsOver { get; set; }
}

/// <summary>A row that shows an invitation, in the chat or over the road.</summary>
public interface IInvitePanel : IMortal
{
    /// <summary>How much of the invitation's time is left, from 1 to 0.</summary>
    float Left { set; }
    bool Shown { set; }

    /// <summary>Pending: the player has accepted and waits for the answer.</summary>
    void SetStateButton(bool pending);
}
