using Orvo.Engine.Physics;
using Orvo.Game.Car;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Car.Panels;
using Orvo.Game.Car.Performance;
using Orvo.Game.Match.Hud;
using Orvo.Game.Match.Routes;
using Orvo.Online.Rooms;

namespace Orvo.Game.Match.Cars;

/// <summary>
/// A car of a match. A player's car is seen by all: its owner sends where it is and what its driver does, and on all other clients it follows. A bot's
/// car exists on one client alone, and so does the player's own in a training race. This class also builds the car, in the order in which its parts need
/// each other, and brings it into the match.
/// </summary>
public sealed partial class LerpCar : NetworkComponent, IRoomCar
{
    private Tarvo_CarControllerV3? controller;
    private CarUIController? panels;
    private readonly CancellationTokenSource _destroyToken = new();

    static LerpCar() => Loop.Restarted += static () => InstanceLocalCar = null;

    /// <summary>The player's own car is ready to drive.</summary>
    public static event Action? InstanceLocalCar;

    /// <summary>This car, the player's own, has touched another one.</summary>
    public event Action<LerpCar>? OnCollisionWithCar;
    /// <summary>It has hit the other one with its nose.</summary>
    public event Action<LerpCar>? OnCrackedOtherCar;

    /// <summary>The seconds that the party modes count for the car.</summary>
    public float Time;
    /// <summary>
    /// Seconds by which this client has believed the player's time to be better than what it has counted itself. Below zero it will believe so many more.
    /// </summary>
    public float Favour;
    /// <summary>Seconds for which its player may not take the crown yet.</summary>
    public float TimeWaitCrown;

    /// <summary>Who drives a car that only this client has: a bot, or the player himself as number 0. Null for all other cars.</summary>
    public BotDataInstance? BotDataInstance { get; set; }
    /// <summary>The number of the bot that drives it; 0 for every car that a player drives.</summary>
    public int botsId => BotDataInstance?.viewID ?? 0;

    public Tarvo_CarControllerV3 Controller => controller ??= Object.Get<Tarvo_CarControllerV3>()!;
    public CarSkin Skin => field ??= Object.Get<CarSkin>()!;
    public Tacom Tacom => Controller.Tacom;
    public CarTag CarTag => field ??= Object.Get<CarTag>()!;
    public Body Rigidbody => field ??= Object.Get<Body>()!;
    public CarVFX? CarVFX => Skin.CarVFX;

    /// <summary>Seconds for which the car is safe from others' pickups, bombs and the like.</summary>
    public float UntouchableTime { get; set; }
    public bool IsInitialized { get; private set; }
    public bool HasView => View.Id != 0;
    public bool IsSceneView => View is { Id: not 0, IsOfScene: true };
    /// <summary>The player of this game drives it. A bot's car is neither his nor remote.</summary>
    public new bool IsMine => BotDataInstance is { viewID: 0 } || View is { Id: not 0, IsMine: true };
    public string CarName => Skin.CarName;
    public bool IsHighQuality { get; private set; } = true;
    public ICarBot? Bot => BotDataInstance;
    public IReadOnlyList<string> InstantiationData => [.. View.Data.OfType<string>()];
    public SceneObject UIContainer => field ??= new SceneObject("Panels", Object);
    public CancellationToken DestroyToken => _destroyToken.Token;

    /// <summary>Width, height and length of the box that the car takes up.</summary>
    public Vector3 TriggerSize => Skin.CarConfig.triggerTRS.scale;

    public CarUIController CarUI => panels ??= CarUIController.Create(UIContainer);

    private bool IsRemote => BotDataInstance is null && !IsMine;

    protected override void OnStart()
    {
        if (GameManager.Instance is not null) SetMapBorders();
        Begin().ByItself();
    }

    protected override void OnDestroyed()
    {
        GameManager.Instance?.currentGameMode.OnCarDestroyed(this);
        _destroyToken.Cancel();
        _destroyToken.Dispose();
    }

    protected override void OnFrame()
    {
        if (!IsInitialized) return;
        if (IsMine && PathManager.instance is { } path) CurrentPathValue = path.CarOnPathProgress;
        TimeWaitCrown = Math.Max(TimeWaitCrown - Clock.FrameTime, 0);
        UntouchableTime = Math.Max(UntouchableTime - Clock.FrameTime, 0);
    }

    protected override void OnContact(in Contact contact)
    {
        if (!IsMine || contact.Other.Body?.Object.Get<LerpCar>() is not { } other) return;
        OnCollisionWithCar?.Invoke(other);
        if (Transform.DirectionToLocal(contact.Normal).Z <= -0.5f) OnCrackedOtherCar?.Invoke(other);
    }

    private async Task Begin()
    {
        try
        {
            await Build();
        }
        catch (Exception fault) when (!IsDestroyed)
        {
            Log.Fault(fault, $"The car of {Owner?.UserId ?? Bot?.Name}");
        }
        catch (Exception)
        {
            // The car was removed while it was being built.
        }
    }

    private async Task Build()
    {
        if (BotDataInstance is null) Skin.InitBase(Controller);
        else Skin.InitBaseBots(Controller);
        if (!IsSceneView) Skin.CreatePlaceholderMesh();
        await Controller.Init(IsRemote);
        if (GameManager.Instance is not { } game) return;
        if (game.currentGameMode.LentCar is { } lent) await Skin.InitSkillTest(lent);
        else if (BotDataInstance is { } bot) await Skin.InitTrainingRace(bot.viewID);
        else await Skin.Init(IsRemote, DestroyToken);
        if (BotDataInstance is { } driver) await Tacom.InitBot(Controller, IsRemote, driver.viewID);
        else await Tacom.Init(Controller, IsRemote);
        if (IsDestroyed) return;

        WatchDrifts(game.Card);
        game.currentGameMode.AddCarToList(this);
        IsInitialized = true;
        if (IsMine)
        {
            game.CallPlayerReady();
            if (UIObject.instance is { } hud) hud.carUI = CarUI;
            InstanceLocalCar?.Invoke();
            // The others' chats greet the newcomer.
            if (game.Card.IsEndless) View.Call(To.Others, OnMessageRecieved, Welcome);
        }
        else
        {
            CarUI.PlayerNamePanel.SetActive(true);
            if (Owner is { } owner && game.Card.IsEndless)
                RoomClient.Current.Answer(owner, nameof(AskForCoins), () => View.Call(owner, AskForCoins, RoomClient.Current.LocalPlayer));
        }
        Chat?.AddPlayersChat(this);
    }
}
