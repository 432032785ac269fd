using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Panels;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Shell.Settings;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Hud;

/// <summary>Everything that a match shows over its picture. The modes, the cars and the route write to it.</summary>
public sealed partial class UIObject : Component
{
    private Canvas? canvas;
    private SoundSource audioSource = null!;
    /// <summary>Plays what repeats; <see cref="audioSource"/> plays what is heard once.</summary>
    private SoundSource lasting = null!;
    private RoadWatch road = null!;
    /// <summary>The player's drive is over: the driving screen does not come back.</summary>
    private bool isDone;

    public static UIObject? instance { get; private set; }

    /// <summary>The panels over the player's own car.</summary>
    public CarUIController? carUI { get; set; }

    /// <summary>What the player sees while driving, unless something <see cref="OverRoad">lies over the road</see>.</summary>
    public SceneObject gameUI { get; private set; } = null!;

    /// <summary>The player has only the road before him.</summary>
    public bool IsOnRoad => road.IsClear && gameUI.Active;

    /// <summary>Plays at once and cuts what is playing.</summary>
    public void PlayClip(string clip) => audioSource.Play(Load(clip));

    /// <summary>Plays after all that plays or waits now.</summary>
    public void PlayQueued(string clip)
    {
        if (Load(clip) is { } found) audioSource.Enqueue(found);
    }

    public void PlayButtonClip() => PlayClip(OrvoSettings.Instance.buttonClickClip);

    protected override void OnWake()
    {
        instance = this;
        Current<ICarHud>.It = this;
        Current<IMatchScreen>.It = this;
        LocalizationService.Instance.OnChangeLocalization.Add(this, WriteHint);
        Probes.Add("match.table", static () => instance?.ReadTable());
        Probes.Add("match.finished", static () => instance?.playerLabelsInTable.Count);
    }

    protected override void OnStart()
    {
        foreach (var button in chatButtons) button.Object.Active = Current<IMatchChat>.It is not null;
        if (GameManager.Instance is { Card.WatchesAhead: true }) LowerMessages();
        LerpCar.InstanceLocalCar += OnOwnCarMade;
        Tarvo_Camera.OnCameraChanged += OnCameraChanged;
    }

    protected override void OnFrame()
    {
        PlaceNumbers();
        OfferCompany();
        respawnTile.Object.Active = OffersRespawn && IsAtWheel;
        driftButton.Object.Active = OffersTraction && IsAtWheel;
        // The menu and the panels open where the street's offers stand.
        rightPanels.Alpha = OpenPanel is null ? 1 : 0;
        ShowKeyToButtons();
        GoThroughButtons();
        if (isChoosing || !gameUI.Active) EyesOnRoad.LookAway();
        // Keys drive the car; only on screens over the road do they go from button to button. In photo mode they move the camera, until something else opens
        // over it and needs them.
        canvas?.TakesFocus = Current<IPhotoMode>.It is not { IsFlying: true, IsOnTop: true } && (OverRoad.TakesKeys || !gameUI.Active);
        if (IsOnRoad) HearKeys();
        else if (road.IsClear) HearChatKey();
        // A long hint would lie over the open menu.
        infoGame.Object.Active = gameUI.Active && !roadMenu.Object.Active && infoGameText.Text.Length > 0;
    }

    // Late in the frame, when the match has sorted its drivers.
    protected override void OnLateFrame() => FollowPlace();

    protected override void OnDestroyed()
    {
        LerpCar.InstanceLocalCar -= OnOwnCarMade;
        Tarvo_Camera.OnCameraChanged -= OnCameraChanged;
        if (instance == this) instance = null;
    }

    // Once the player is done, the driving screen does not come back.
    private bool HasRoad() => !isDone && GameManager.Instance is not { currentGameMode.ShowsDriving: false };

    private static SoundClip? Load(string clip) => clip.Length == 0 ? null : Assets.Load<SoundClip>(Sound.ClipFolder + clip);
}
