using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;

namespace Orvo.Game.World.Shows;

/// <summary>Somebody, or something, that talks to whoever drives up to it.</summary>
[OnMaps("talker", GameType.FreeRoam)]
public sealed class TalkerDesign : MapThing
{
    public ChatMessagesSender.Mode Mode;

    /// <summary>The speaker's name and all lines, as keys of the texts.</summary>
    public string Speaker = "";
    public List<string> Says = [];

    /// <summary>Metres within which it is heard.</summary>
    public float Reach = 7;

    protected override void Build(SceneObject thing)
    {
        thing.Add<SphereCollider>(near => (near.Radius, near.IsTrigger) = (Reach, true));
        thing.Add<ChatMessagesSender>(talker => (talker.mode, talker.senderNameKey, talker.messageKeys) = (Mode, Speaker, Says));
    }
}

/// <summary>Writes lines into this player's chat. Nobody else sees them.</summary>
public sealed class ChatMessagesSender : Component
{
    /// <summary>Seconds from one line to the next.</summary>
    private const int messagesDelay = 2;

    /// <summary>Seconds for which a line is shown where there is no chat.</summary>
    private const float ReadingTime = 4;

    // The colliders that are inside: a car has several, and is greeted once.
    private readonly List<Collider> touching = [];

    private bool _displaying;
    private int _currentMessageIndex;

    /// <summary>Whether it says all lines one after the other, or one at each visit.</summary>
    public enum Mode { SendSequence, SendOneByOne }

    public Mode mode { get; set; }
    public string senderNameKey { get; set; } = "";
    public IReadOnlyList<string> messageKeys { get; set; } = [];

    public void DisplayMessages()
    {
        if (_displaying || messageKeys.Count == 0) return;
        if (mode == Mode.SendOneByOne) DisplayNext();
        else StartRoutine(DisplayAll());
    }

    protected override void OnTriggerEnter(Collider other)
    {
        if (!CarTag.IsLocalPlayerCar(other)) return;
        touching.Add(other);
        if (touching.Count == 1) DisplayMessages();
    }

    protected override void OnTriggerExit(Collider other) => touching.Remove(other);

    protected override void OnDisabled()
    {
        _displaying = false;
        touching.Clear();
    }

    private IEnumerator DisplayAll()
    {
        (_displaying, _currentMessageIndex) = (true, 0);
        do
        {
            DisplayNext();
            yield return Wait.Seconds(messagesDelay);
            // After the last line the index is back at 0.
        } while (_currentMessageIndex > 0);
        _displaying = false;
    }

    private void DisplayNext()
    {
        var texts = LocalizationService.Instance;
        var (name, text) = (texts.GetTextByKey(senderNameKey), texts.GetTextByKey(messageKeys[_currentMessageIndex]));
        if (Current<IMatchChat>.It is { } chat) chat.Tell(name, text);
        // There is no chat for somebody who drives alone.
        else UIObject.instance?.NotificationPanel.ShowNotification($"{name}: {text}", ReadingTime);
        _currentMessageIndex = (_currentMessageIndex + 1) % messageKeys.Count;
    }
}
