using Orvo.Game.Car.Driving;
using Orvo.Game.Data;
using Orvo.Online.Rooms;

namespace Orvo.Game.Car.Performance;

// Where the stats come from: the player's cards, a lent car's, a bot's, or the player whose car it is.
public sealed partial class Tacom
{
    private bool _isInitialized;
    // The match lends the car together with its cards. Its wear costs nobody anything.
    private bool isLent;
    private IDriftCalculator? drift;

    private NetworkView? View => Object.Get<NetworkView>();

    /// <summary>Makes a car of the garage or of a room ready. Others' cars get their stats as soon as their owner answers.</summary>
    /// <param name="useAsync">Spreads the work over several frames.</param>
    public async Task Init(Tarvo_CarControllerV3 carController, bool useAsync)
    {
        if (!Begin(carController)) return;
        var view = View;
        if (useAsync) await Loop.NextFrame();
        if (view is { IsOfScene: false, IsMine: false })
        {
            // Another player may bring a car again and again. Answer keeps this game from asking him each time.
            if (view.Owner is { } owner) view.Client.Answer(owner, nameof(AskTACOM), () => view.Call(owner, AskTACOM, view.Client.LocalPlayer));
            _isInitialized = true;
            return;
        }

        if (view is { IsOfScene: false }) Match?.TakePlayerCar(car);
        serviceCoef = Passes.Now.RunningVip?.oilAndTirCoef ?? 1;
        var owned = CarPark.Now.Current ?? throw new InvalidOperationException("The player has no car whose cards could count.");
        (carID, oilLevel, tiresCondition) = (owned.carId, owned.oil, owned.tires);
        isLent = Match?.LentCards is not null;
        if (isLent) CalculateSkillTestANOM(Match!.LentCards!);
        // A player without a car of his own drives one that has neither an id nor cards.
        else if (carID.Length == 0) SetFactoryANOM(owned.carName);
        else CalculateANOM();
        if (useAsync) await Loop.NextFrame();
        if (IsDestroyed) return;
        SetTANOM(resetNitro: true);
        _isInitialized = true;
        // Others may have asked while the car was built.
        if (view is { IsOfScene: false }) Tell(view, To.Others);
    }

    /// <summary>Makes a car of a race against the game's own drivers ready.</summary>
    public async Task InitBot(Tarvo_CarControllerV3 carController, bool useAsync, int botsId)
    {
        if (!Begin(carController)) return;
        var bot = Settings.configuringBots[botsId];
        (serviceCoef, oilLevel, tiresCondition) = (1, 1, 1);
        if (useAsync) await Loop.NextFrame();
        if (IsDestroyed) return;
        SetANOMForced(bot.acceleration, bot.noS, bot.overheat, bot.controllability);
        _isInitialized = true;
    }

    protected override void OnDestroyed()
    {
        if (drift is not null) drift.MultiplierChanged -= OnDriftMultiplierChanged;
    }

    private bool Begin(Tarvo_CarControllerV3 carController)
    {
        if (Scenes.Active.Name == Settings.loadingSceneName)
        {
            Enabled = false;
            return false;
        }
        controller = carController;
        if (drift is not null) drift.MultiplierChanged -= OnDriftMultiplierChanged;
        drift = Object.Get<IDriftCalculator>();
        if (drift is not null) drift.MultiplierChanged += OnDriftMultiplierChanged;
        return true;
    }

    [Remote(IsQuestion = true)]
    private void AskTACOM(RoomPlayer asking)
    {
        if (stats != default && View is { IsMine: true } view) Tell(view, asking);
    }

    private void Tell(NetworkView view, Receivers to) => view.Call(to, SendTACOM, tiresCondition, sumA, sumN, sumO, sumM);

    [Remote(From = Caller.Owner)]
    private void SendTACOM(float tires, float a, float n, float o, float m)
    {
        if (!float.IsFinite(tires + a + n + o + m)) return;
        tiresCondition = Math.Clamp(tires, 0, 1);
        stats = CardStats.Clamp(new Vector4(a, n, o, m));
        // Other players do not send their single cards; the sum gives an idea of them.
        ExhaustCard = TurboCard = CardStats.Ahead(stats / CardStats.Places, CardStats.OfNewCard(car.LerpCar?.CarName ?? ""));
        SetTANOM(resetNitro: true);
    }
}
