using Orvo.Contract.Rooms;
using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Data;
using Orvo.Game.Data.EventGames;
using Orvo.Game.Games.Toolbox;
using Orvo.Game.Match;
using Orvo.Game.Match.Cars;
using Orvo.Game.Match.Hud;
using Orvo.Online.Rooms;
using BoosterType = Orvo.Game.Data.Booster.BoosterType;

namespace Orvo.Game.Games.Dishes;

/// <summary>Each player looks for the five parts of a cocktail, and then of the next one. Wrong parts slow him down.</summary>
public sealed class AssembleCocktailMiniGame : BaseMiniGame
{
    // In the room's table: the cocktail with which all begin.
    private const string FirstKey = "cocktail";
    // In each player's table: his present cocktail, and what he has of it.
    private const string TargetKey = "cocktail", GlassKey = "glass";
    // In each player's results: how many right parts are in his glass, and how many a cocktail has.
    private const string ValidKey = "validIngredients", TotalKey = "totalIngredients";
    // In his results, too: how many wrong parts he has taken.
    private const string WrongKey = "unnecessaryIngredients";

    /// <summary>A finished cocktail is worth more than all parts of the next one.</summary>
    private const int Whole = 10;

    private EventBoosterSpawner spawner = null!;
    private Stall stall = null!;
    private RecipePanel? recipe;
    private ScorePopUp? popUp;
    /// <summary>How many wrong parts the player has taken.</summary>
    private int wrong;
    /// <summary>When parts on the map were last replaced by others.</summary>
    private double changedAt;

    public override float PlayTime => Config.PlayTimeInSeconds;

    public override EndTexts EndTexts { get; } = new()
    {
        Value = "cocktailsMade",
        Record = "personalRecord",
        Write = static rank => RollingNumber.Grouped((int)rank / Whole),
        Reached = static row => EndTexts.Count(row, ScoreExtensions.PlayerScoreProp),
        // Decides between equals.
        Second = "nextCocktail",
        More = static row => $"{row.endData.Get<int>(ValidKey)} / {row.endData.Get<int>(TotalKey)}",
    };

    public override Vector3? Goal => OwnCar is not { } car ? null : spawner.Spawned
        .Where(lying => Needs(lying.Value.boosterType) && !IsIn(Glass(LocalPlayer), lying.Value.boosterType))
        .Select(lying => (Vector3?)spawner.Points[lying.Key]).MinBy(place => Vector3.DistanceSquared(place!.Value, car.Position)) ?? Design.Starts[0].position;

    private static AssembleCocktailMiniGameConfig Config => EventActivitiesConfig.Instance.assembleCocktailMiniGameConfig;
    private static IEnumerable<BoosterType> Kinds => Config.IngredientsMap.Values.SelectMany(static kinds => kinds);

    public override void Initialize()
    {
        spawner = Object.Add<EventBoosterSpawner>(made => (made.Key, made.Points) = ("ingredient", ((CocktailDesign)Design).Ingredients));
        stall = new Stall(spawner, Config.RespawnTime, Config.MaxCarDistanceForCars, _ => Choose());
        spawner.Collected.Add(this, Collect);
        // Cocktails from the last room do not count here.
        LocalPlayer.SetProperties(new PropertyTable { [TargetKey] = null, [GlassKey] = null });
        if (Hud is not { } hud) return;
        popUp = ScorePopUp.Make(hud);
        recipe = RecipePanel.Make(hud, Config.IngredientsMap.Count);
    }

    public override PropertyTable GetEndData(RoomPlayer player) => new()
    {
        [ScoreExtensions.PlayerScoreProp] = GetScore(player),
        [ValidKey] = CountValid(player),
        [TotalKey] = Config.IngredientsMap.Count,
    };

    public override PropertyTable OwnData => new() { [WrongKey] = wrong };

    // Nobody finishes more than a cocktail in 15 seconds.
    protected override float BestPace => Config.ScoreForCocktail / 15f;

    /// <summary>A player has at most as many cocktails as his parts are enough for.</summary>
    protected override int MoreOf(RoomPlayer player) => spawner.TakenBy(player) / Config.IngredientsMap.Count * Config.ScoreForCocktail;

    public override int GetRank(PropertyTable endData) => endData.Get<int>(ScoreExtensions.PlayerScoreProp) * Whole + endData.Get<int>(ValidKey);

    /// <summary>A cocktail without a mistake earns gold.</summary>
    public override Medal GetMedal(PropertyTable endData)
    {
        var mistakes = endData.Get<int>(WrongKey);
        if (endData.Get<int>(ScoreExtensions.PlayerScoreProp) == 0) return Medal.None;
        if (mistakes == 0) return Medal.Gold;
        if (mistakes <= Config.Medal.MaxUnnecessaryIngredientsCollectedForSilver) return Medal.Silver;
        return mistakes <= Config.Medal.MaxUnnecessaryIngredientsCollectedForBronze ? Medal.Bronze : Medal.None;
    }

    /// <summary>Parts go into the glass, and have no other effect.</summary>
    public override bool TakePickup(LerpCar car, BoosterType kind) => Config.TryGetIngredientType(kind, out _);

    public override void UpdateUi()
    {
        if (IsMaster) Serve();
        if (Target(LocalPlayer).Length == 0)
        {
            // All begin with the same cocktail.
            if (Room.Properties.Get<int[]>(FirstKey) is not { } first) return;
            LocalPlayer.SetProperties(new PropertyTable { [TargetKey] = first, [GlassKey] = Array.Empty<int>() });
            recipe?.Present(Config.ShowTargetAssembleDuration);
            return;
        }
        var (target, glass) = (Target(LocalPlayer), Glass(LocalPlayer));
        for (var part = 0; part < target.Length; part++) recipe?.Show(part, (BoosterType)target[part], isRight: glass.Contains(target[part]) ? true : null);
    }

    /// <summary>Draws a cocktail: one kind for each of its parts.</summary>
    private static int[] Mix() => [.. Config.IngredientsMap.OrderBy(static part => part.Key).Select(static part => (int)Draw.Of(part.Value))];

    private static int[] Target(RoomPlayer player) => player.Properties.Get<int[]>(TargetKey) ?? [];
    private static int[] Glass(RoomPlayer player) => player.Properties.Get<int[]>(GlassKey) ?? [];
    // With its last part a glass becomes a cocktail and is emptied, so nobody can have all parts in it.
    private static int CountValid(RoomPlayer player) => Math.Min(Glass(player).Length, Config.IngredientsMap.Count - 1);
    private static bool Needs(BoosterType kind) => IsIn(Target(LocalPlayer), kind);
    private static bool IsIn(int[] parts, BoosterType kind) => parts.Contains((int)kind);

    private void Serve()
    {
        if (Room.Properties.ContainsKey(FirstKey))
        {
            stall.Refill();
            if (Clock.Time - changedAt < Config.ChangeIngredientsTime) return;
            changedAt = Clock.Time;
            stall.Change(Config.ChangeIngredientsCount, MayGo);
            return;
        }
        var first = Mix();
        Room.SetProperty(FirstKey, first);
        var kinds = first.SelectMany(static kind => Enumerable.Repeat((BoosterType)kind, Config.SpawnTargetCount)).Take(spawner.Points.Count).ToList();
        while (kinds.Count < spawner.Points.Count) kinds.Add(Draw.Of(Kinds.ToArray()));
        BoosterType[] laid = [.. kinds];
        Random.Shared.Shuffle(laid);
        spawner.SpawnForAll(laid.Select(static (kind, point) => (point, kind)));
        changedAt = Clock.Time;
    }

    /// <summary>The parts that players still look for.</summary>
    private static IEnumerable<BoosterType> Sought() =>
        Room.Players.Where(static player => !player.IsInactive).SelectMany(static player => Target(player).Except(Glass(player))).Select(static kind => (BoosterType)kind);

    private int CountLying(BoosterType kind) => spawner.Spawned.Values.Count(lying => lying.boosterType == kind);

    // Whether a part may be taken away. The last one that somebody looks for stays.
    private bool MayGo(BoosterType kind) => CountLying(kind) > 1 || !Sought().Contains(kind);

    // Chooses a part to lay: first one that somebody looks for and that lies nowhere, then any of which there are too few.
    private BoosterType Choose()
    {
        if (Sought().Where(kind => CountLying(kind) == 0).ToArray() is { Length: > 0 } missing) return Draw.Of(missing);
        var most = Config.GetMostOfAKind(Room.PlayerCount);
        var open = Kinds.Where(kind => CountLying(kind) + Room.Players.Count(player => IsIn(Glass(player), kind)) < most).ToArray();
        return Draw.Of(open.Length > 0 ? open : Kinds.ToArray());
    }

    private void Collect((int Point, BoosterType Kind) taken)
    {
        if (Mode.gameState != GameState.Started) return;
        var (kind, glass) = (taken.Kind, Glass(LocalPlayer));
        if (!Needs(kind))
        {
            wrong++;
            OwnCar?.SlowDown();
            Sound.Play(Config.Wrong);
            popUp?.Show(Say("wrongIngredient"), Theme.Bad);
            return;
        }
        if (IsIn(glass, kind)) return;
        int[] fuller = [.. glass, (int)kind];
        if (fuller.Length < Target(LocalPlayer).Length)
        {
            Sound.Play(Config.Right);
            LocalPlayer.SetProperty(GlassKey, fuller);
            return;
        }
        Sound.Play(Config.Done);
        LocalPlayer.AddScore(Config.ScoreForCocktail);
        LocalPlayer.SetProperties(new PropertyTable { [TargetKey] = Mix(), [GlassKey] = Array.Empty<int>() });
        popUp?.Show(Say("cocktailDone"));
    }
}
