using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Base;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;

namespace Orvo.Game.World.Shows;

/// <summary>Somebody, or something, that talks to whoever drives up to it.</summary>
[OnMaps("talker", GameType.FreeRoam)]
public sealed class TalkerDesign : MapThing
{
    public ChatMessagesSender.Mode Mode;

    /// <summary>Texts by their keys.</summary>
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

/// <summary>Writes into the chat of this player alone.</summary>
public sealed class ChatMessagesSender : Component
{
    private const int messagesDelay = 2;

    private bool _displaying;
    private int _currentMessageIndex;

    /// <summary>All it has to say, or a line each time.</summary>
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
        if (CarTag.IsLocalPlayerCar(other)) DisplayMessages();
    }

    protected override void OnDisabled() => _displaying = false;

    private IEnumerator DisplayAll()
    {
        (_displaying, _currentMessageIndex) = (true, 0);
        do
        {
            DisplayNext();
            yield return Wait.Seconds(messagesDelay);
        } while (_currentMessageIndex > 0);
        _displaying = false;
    }

    private void DisplayNext()
    {
        var texts = LocalizationService.Instance;
        Current<IMatchChat>.It?.Tell(texts.GetTextByKey(senderNameKey), texts.GetTextByKey(messageKeys[_currentMessageIndex]));
        _currentMessageIndex = (_currentMessageIndex + 1) % messageKeys.Count;
    }
}
