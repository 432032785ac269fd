using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Panels;

namespace Orvo.Game.Match.Hud;

/// <summary>Everything that a match shows over its picture. The modes, the cars and the route write to it.</summary>
public sealed partial class UIObject : Component
{
    private int shownLap;
    private readonly Queue<string> soundQueue = [];
    private SoundSource voice = null!;
    private Label waitingLabel = null!, countdown = null!, respawnWarningText = null!, disconnectedText = null!, InfoMoneyText = null!;
    private Component respawnWarning = null!, disconnectedPanel = null!;

    public static UIObject? instance { get; private set; }

    /// <summary>The panels over the player's own car.</summary>
    public CarUIController? carUI { get; set; }

    /// <summary>What one sees while driving: it goes at the end.</summary>
    public Component gameUI { get; private set; } = null!;

    /// <summary>Route, lap and whatever else a mode counts.</summary>
    public Label[] infoLabels { get; private set; } = [];

    private static readonly CacheIntString Times = new(Math.Abs, static seconds => $"{seconds / 60}:{seconds % 60:00}", 0, 2000, 1);
    private static readonly CacheIntString Percents = new(static share => share, static share => share + "%", 0, 100, 1);

    /// <summary>The text of whole seconds, made once.</summary>
    public static string CachedNiceTime(int seconds) => Times[seconds];
    public static string CachedPercent(int percent) => Percents[percent];

    public void ShowLap(int lap, int laps)
    {
        if (shownLap == lap) return;
        shownLap = lap;
        infoLabels[2].Text = $"{lap}/{laps}";
    }

    public void ShowInfo(int number, bool shown) => infoLabels[number].Transform.Parent!.Object.Active = shown;

    public void ShowWaiting(bool shown) => waitingLabel.Object.Active = shown;

    /// <summary>3, 2, 1, and 0 for "go"; anything else hides it.</summary>
    public void ShowTimer(int value)
    {
        countdown.Object.Active = value is >= 0 and <= 3;
        countdown.Text = value == 0 ? LocalizationService.Instance.GetTextByKey("go") : value.ToString();
        countdown.Color = value == 0 ? Theme.Accent : Theme.Text;
    }

    /// <summary>Seconds until the player is put back on the road; null when all is well.</summary>
    public void WarnOfWay(int? seconds)
    {
        respawnWarning.Object.Active = seconds is not null;
        if (seconds is not null) respawnWarningText.Text = $"{LocalizationService.Instance.GetTextByKey("wrongWay")} {seconds}...";
    }

    public void ShowDisconnected(string key, bool isTrying)
    {
        disconnectedPanel.Object.Active = true;
        disconnectedText.Text = LocalizationService.Instance.GetTextByKey(key);
        disconnectedText.Color = isTrying ? Theme.Text : Theme.Bad;
    }

    public void HideDisconnected() => disconnectedPanel.Object.Active = false;

    public void ShowSilver(int silver) => InfoMoneyText.Text = NumberFormatter.NiceNumber(silver);

    public void PlayClip(SoundClip? clip)
    {
        if (clip is not null) voice.Play(clip);
    }

    public void PlayQueued(string clip) => soundQueue.Enqueue(clip);

    /// <summary>Minutes and seconds; hours from 59 minutes on.</summary>
    public static string NiceTime(float t, bool decimals)
    {
        var rest = MathF.Abs(t);
        var minutes = (int)(rest / 60);
        rest -= minutes * 60;
        if (minutes >= 59) return FormattableString.Invariant($"{minutes / 60}:{minutes % 60:00}:{(int)rest:00}");
        var seconds = decimals ? MathF.Floor(rest * 10) / 10 : MathF.Floor(rest);
        return FormattableString.Invariant(
            $"{(t < 0 ? "-" : "")}{minutes}:{seconds.ToString(decimals ? "00.0" : "00", System.Globalization.CultureInfo.InvariantCulture)}");
    }

    protected override void OnWake() => instance = this;

    protected override void OnDestroyed()
    {
        if (instance == this) instance = null;
    }

    protected override void OnFrame()
    {
        if (soundQueue.Count > 0 && !voice.IsPlaying) PlayClip(Assets.Load<SoundClip>("Sounds/" + soundQueue.Dequeue()));
    }
}
