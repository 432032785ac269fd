using Orvo.Engine.Audio;
using Orvo.Game.Base;

namespace Orvo.Game.Widgets.Sounds;

/// <summary>The sounds of buttons and screens, one at a time. Clips are named by their path below Sounds/.</summary>
public class SoundManager : Component
{
    public static SoundManager? instance { get => Current<SoundManager>.It; private set => Current<SoundManager>.It = value; }

    public string cancelClick = "Interface/Cancel";
    public string buttonClick = "Interface/Click";
    public string backButtonClick = "Interface/Back";
    public string shopBuyClick = "Interface/Buy";
    public string changeOilClick = "Interface/ChangeOil";
    public string changeTires = "Interface/ChangeTires";
    public string newNotification = "Interface/Notification";
    public string installDetail = "Interface/Install";
    public string chooseDetail = "Interface/Choose";
    public string buyCar = "Interface/BuyCar";
    public string sellCar = "Interface/SellCar";
    public string switchCar = "Interface/SwitchCar";
    public string paint = "Interface/Paint";
    public string upgradeGarage = "Interface/UpgradeGarage";
    public string installTuning = "Interface/InstallTuning";

    /// <summary>Nothing plays these four: presents and rewards take their sounds from the settings.</summary>
    public string simpleChest = "Interface/SimpleChest";
    public string rareChest = "Interface/RareChest";
    public string legendaryChest = "Interface/LegendaryChest";
    public string completeTask = "Interface/CompleteTask";

    private SoundSource source = null!;
    // The frame of the last sound.
    private long playedAt = -1;

    /// <summary>Whether a screen has made a sound in this frame.</summary>
    public bool HasJustPlayed => playedAt == Clock.Frame;

    /// <summary>Plays at once and cuts what is playing. Clips that wait go on waiting.</summary>
    public void PlayClip(string clipToPlay)
    {
        playedAt = Clock.Frame;
        source.Play(Load(clipToPlay));
    }

    /// <summary>Plays after all that plays or waits now.</summary>
    public void PlayQueued(string clip)
    {
        playedAt = Clock.Frame;
        if (Load(clip) is { } found) source.Enqueue(found);
    }

    public void Button_click() => PlayClip(buttonClick);
    public void BackButtonClick() => PlayClip(backButtonClick);
    public void InstallCardClick() => PlayClip(installDetail);
    public void ChangeOil() => PlayClip(changeOilClick);
    public void ChangeTires() => PlayClip(changeTires);
    public void NewNotification() => PlayClip(newNotification);
    public void SwitchCar() => PlayClip(switchCar);
    public void Buy() => PlayClip(shopBuyClick);
    public void BuyCar() => PlayClip(buyCar);
    public void SellCar() => PlayClip(sellCar);

    protected override void OnWake()
    {
        instance = this;
        source = Object.GetOrAdd<SoundSource>();
        source.Group = "Master/Interface";
        // Ready before the first press.
        foreach (var clip in new[] { buttonClick, backButtonClick, cancelClick }) Assets.LoadAsync<SoundClip>(Sound.ClipFolder + clip).ByItself();
    }

    private static SoundClip? Load(string clip) => Sound.Clip(clip);
}
