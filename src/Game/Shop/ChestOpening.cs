using Orvo.Contract;
using Orvo.Contract.Scripts;
using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Details;
using Orvo.Game.Shell.Promotion;
using Orvo.Game.Shell.Training;
using Orvo.Game.Widgets.Sounds;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shop;

/// <summary>A chest from the moment in which it is offered until its cards lie on the table: it falls, wants to burst, opens, and gives one card after another.</summary>
internal sealed class ChestOpening : Component
{
    /// <summary>Over the screens, below questions, messages and the search for a match, which may begin meanwhile.</summary>
    private const int Layer = 14;
    // Seconds for which the chest shakes at least; a card's size while it is shown, and later in the row; seconds for which it is shown.
    private const float LeastStir = 1.6f, CardSize = 2.1f, RowSize = 1.1f, Rest = 0.9f;
    private const string FirstKeyKey = "GetFirstFreeRareChestOnlyForKey";

    private ChestDeal deal = null!;
    private ChestStage stage = null!;
    private Component table = null!;
    private Image rays = null!;
    private Sparks sparks = null!;
    private bool isTapped, isWatching;

    public static void Offer(ChestDeal deal)
    {
        var canvas = Canvas.Create("Chest", Layer);
        var made = New<ChestOpening>("Chest").Fill();
        (made.deal, made.stage) = (deal, ChestStage.Create(deal.Rarity));
        var light = Theme.Rarity((int)deal.Rarity);
        canvas.Holds(made.On(Theme.Ink, catches: true).Holds(
            Shape(Color.White, name: "Evening").Fill().With(back => back.Colors =
                new Gradient(new(0, Color.Lerp(Theme.Ink, light, 0.1f)), new(0.55f, Color.Lerp(Theme.Ink, light, 0.26f)), new(1, Theme.Ink))),
            made.rays = Shape(light.WithAlpha(0.1f), 420, "Light").Size(900, 900).Pin(Place.Middle).With(static glow => glow.Soft = 420),
            CameraView(made.stage.Camera).Fill(),
            made.sparks = Sparks().With(sparks => sparks.Colors = [light, Color.Lerp(light, Color.White, 0.5f), Color.White]),
            made.table = Area(name: "Cards").Fill()));
        made.Object.Add<Button>(static all => (all.ShowsState, all.TakesFocus) = (false, false)).Clicked.Bind(_ => made.isTapped = true);
        made.FadeIn();
        made.StartRoutine(made.Run());
    }

    protected override void OnDestroyed()
    {
        if (!stage.IsDestroyed) stage.Object.Destroy();
    }

    private IEnumerator Run()
    {
        try
        {
            stage.Fall();
            Play(deal.Rarity == ChestRarity.Legendary ? OrvoSettings.Instance.inspectionLegendaryChest : OrvoSettings.Instance.inspectionOrdinaryChest);
            var question = Deal.Chooses(this, "chestQuestion", deal.Prices, AdsReward.Chest, isAside: true);
            yield return question;
            if (question.Result is not { } price) yield break;
            stage.IsAside = false;
            var purchase = Buy(price);
            yield return Stir(purchase);
            if (!purchase.Result) yield break;
            NoteLesson(price);
            // Cards sort the best one first; here it comes last.
            var cards = Inventory.Now.ChestCards.Values.OrderDescending().ToArray();
            yield return Unlock(cards[^1].rarity);
            yield return Deliver(cards);
            UiController.startScene = ScreenId.Main;
            UiController.instance?.SwitchScreen(ScreenId.ChestContent);
        }
        finally
        {
            if (!IsDestroyed) this.FadeOut().Then(Transform.Parent!.Object.Destroy);
        }
    }

    private static void Play(string clip) => SoundManager.instance?.PlayClip(clip);

    private static void NoteLesson(Price price)
    {
        if (LearningController.CurrentStep != LearningStep.RareKey) return;
        LearningController.Instance?.SetStep(LearningStep.FirstChest);
        if (price.currency != Currency.RK || Store.Main.Has(FirstKeyKey)) return;
        Store.Main.Set(FirstKeyKey, true);
        PlayfabController.ReportAppMetricaEvent(LearningController.Funnel, FirstKeyKey, "");
    }

    private async Task<bool> Buy(Price price)
    {
        var isForAdvert = price.currency == Currency.RV;
        isWatching = isForAdvert;
        if (isForAdvert && await ADS_Manager.Instance.ShowRewardedADS(AdvertPlacement.Chest) is null) return false;
        isWatching = false;
        var client = PlayfabController.instance!;
        if (!await client.BuyChest(deal.Rarity, price.currency, CarPark.Now.Current!.carName)) return false;
        // Should a match begin before the player has seen his cards, they wait for him in the garage.
        UiController.startScene = ScreenId.ChestContent;
        if (!isForAdvert) return true;
        PlayfabController.UpdateWatchedVideoData();
        PlayfabController.ReportAppMetricaEvent("RewardVideoFinished", "buyChest", 1);
        Inventory.Now.HasNoAdsToday = true;
        // The chest is his, whether or not the server's record of adverts comes now.
        (Bonuses.Now.VideoCars ??= new CarRewardedVideoData()).chestLastDate = IsoDate.Write(OnlineServices.Now);
        client.Refresh(client.GetRewardedVideoData).ByItself();
        return true;
    }

    /// <summary>The chest shakes harder and harder until the server has answered, and for a moment even if that is sooner.</summary>
    private IEnumerator Stir(Task purchase)
    {
        var time = 0f;
        while (!purchase.IsCompleted || time < LeastStir)
        {
            // While an advert covers the chest, its shaking waits.
            if (!isWatching) time += Clock.RealFrameTime;
            stage.Stir(MathF.Min(1, time / LeastStir));
            rays.Color = rays.Color.WithAlpha(MathF.Min(0.35f, 0.1f + time * 0.12f));
            yield return null;
            if (purchase.IsCompletedSuccessfully && purchase is Task<bool> { Result: false }) yield break;
        }
    }

    private IEnumerator Unlock(int best)
    {
        var light = Theme.Rarity(best);
        Play(deal.Rarity == ChestRarity.Legendary ? OrvoSettings.Instance.openingLegendaryChest : OrvoSettings.Instance.openingOrdinaryChest);
        (rays.Color, sparks.Colors) = (light.WithAlpha(0.42f), [light, Color.Lerp(light, Color.White, 0.6f), Theme.Gold]);
        sparks.Burst(60 + 50 * best);
        yield return stage.Unlock(light);
    }

    /// <summary>Each card rises out of the chest with its back to us, turns round, and takes its place in the row.</summary>
    private IEnumerator Deliver(ItemSettings[] cards)
    {
        for (var i = 0; i < cards.Length; i++)
        {
            var card = Lay(cards[i]);
            var back = Shape(Theme.Panel.WithAlpha(1), Theme.CardRadius, "Back").Fill()
                .With(back => (back.Border, back.Edge, back.Bottom) = (4, Theme.Accent, Theme.Raised)).Holds(Sign(Icon.Wrench, 56, Theme.Accent).Fill());
            card.Holds(back);
            isTapped = false;
            yield return Tween.Run(0.34f, t => Move(card, new Vector2(0, -160 + 280 * t), 0.2f + (CardSize - 0.2f) * t, 1), card).With(Ease.OutCubic).InRealTime();
            yield return Turn(card, 1, 0);
            back.Object.Active = false;
            var isBest = i == cards.Length - 1;
            if (cards[i].rarity > 0)
            {
                rays.Color = Theme.Rarity(cards[i].rarity).WithAlpha(0.5f);
                sparks.Colors = [Theme.Rarity(cards[i].rarity), Color.White];
                sparks.Burst(isBest ? 120 : 30, new Vector2(0, 120));
            }
            Play(SoundManager.instance?.chooseDetail ?? "");
            yield return Turn(card, 0, 1);
            for (var rest = isBest ? 2 * Rest : Rest; rest > 0 && !isTapped; rest -= Clock.RealFrameTime) yield return null;
            var goal = new Vector2((i - (cards.Length - 1) / 2f) * (ItemUiSettings.Width * RowSize + 24), -360);
            yield return Tween.Run(0.24f, t => Move(card, Vector2.Lerp(new Vector2(0, 120), goal, t), CardSize + (RowSize - CardSize) * t, 1), card)
                .With(Ease.InOutCubic).InRealTime();
        }
        yield return Wait.RealSeconds(0.5f);

        static Tween Turn(Component card, float from, float to) =>
            Tween.Run(0.13f, t => Move(card, new Vector2(0, 120), CardSize, from + (to - from) * t), card).InRealTime();
    }

    private ItemUiSettings Lay(ItemSettings card)
    {
        var made = ItemUiSettings.Make(_ => isTapped = true).Pin(Place.Middle);
        table.Holds(made);
        made.Show(card, CarPark.Now.Current!);
        return made;
    }

    private static void Move(Component card, Vector2 at, float size, float width)
    {
        card.RectOf().Position = at;
        card.Transform.LocalScale = new Vector3(size * MathF.Max(width, 0.02f), size, 1);
    }
}
