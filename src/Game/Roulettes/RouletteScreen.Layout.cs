using Orvo.Engine.Animation;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage;
using Orvo.Game.Garage.Offers;
using Orvo.Game.Garage.Rewards;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Roulettes;

public sealed partial class RouletteScreen
{
    private const float Side = 48, Hub = 236, CaptionWidth = 620;

    private PrizeWheel wheel = null!;
    private RoulettesList others = null!;
    private VirtualCurrencyController purse = null!;
    private DonateOfferPanel offers = null!;
    private PrizePreview? preview;
    private Label title = null!, price = null!, progress = null!, prizeName = null!, prizeText = null!, wonNote = null!;
    private Button spin = null!, skip = null!, collect = null!, showAll = null!;
    private Component completed = null!, result = null!, resultTiles = null!;
    private Sparks sparks = null!;
    private Component? celebration;
    // What was won, until the player has collected it.
    private Reward[] rewards = [];
    private string shownRoulette = "";
    // The frame in which a hand has let go of the wheel's button.
    private long letGoAt;

    private Component Layout()
    {
        preview = Scenes.First<PrizePreview>();
        offers = DonateOfferPanel.Create();
        var screen = Area(name: "Screen").Fill();
        return screen.Holds(
            // A shadow below, so that white letters are read over a bright stage.
            Shape(Theme.Ink.WithAlpha(0), name: "Dusk").Fill(0, 700).With(static dusk => dusk.Bottom = Theme.Ink.WithAlpha(0.7f)),
            DragArea(hand => preview?.Turn(-hand.MoveIn(this.RectOf()).X * 0.3f), "Stage").Fill().With(stage =>
            {
                stage.DragBegan.Bind(_ => preview?.Hold(true));
                stage.DragEnded.Bind(_ => preview?.Hold(false));
            }),
            (wheel = PrizeWheel.Make()).Pin(Place.Right, -Side, -46),
            HubButtons().Pin(Place.Right, -Side - (PrizeWheel.Size - Hub) / 2, -46),
            Column(0).Fill(Side, 36, Side).Holds(Row(14, name: "Header").Holds(
                IconButton(Icon.Back, Leave, "backButton").AsBack(),
                title = Title().Shadowed().Grow(),
                IconButton(Icon.Hide, () => InterfaceHider.Hide(screen), "hideInterface"),
                purse = VirtualCurrencyController.Make())),
            (others = RoulettesList.Make()).Pin(Place.TopLeft, Side, -124),
            Column(6, (30, 22), name: "Caption").OnPanel().Width(CaptionWidth).Pin(Place.BottomLeft, Side, 40).Holds(
                prizeName = Title(size: Theme.Title, name: "Prize").With(static text => text.Overflow = Overflow.Shrink),
                prizeText = Text(color: Theme.Muted, name: "Chance").Wrapped(),
                Row(20).Holds(
                    progress = Title(size: Theme.Caption, name: "progress").Grow(),
                    showAll = Button("", ShowAll, "allPrizes").Says("rouletteAll"))),
            result = Result(),
            sparks = Sparks());
    }

    private Rect HubButtons()
    {
        var look = Column(-2, along: Align.Middle, across: Align.Middle, name: "Spin").On(Theme.Accent, Hub / 2, 4, catches: true).Fill();
        (look.Object.Get<Image>()!.Bottom, look.Object.Get<Image>()!.Edge) = (Theme.AccentDark, Color.White.WithAlpha(0.5f));
        spin = look.Object.Add<Button>();
        spin.IsMain = true;
        spin.Pressed.Bind(_ => StartPull());
        // A player who lets go beside the button does not want to spin.
        spin.Released.Bind(hand =>
        {
            letGoAt = Clock.Frame;
            StopPull(hand is not null && (hand.In(spin.Rect) - spin.Rect.Middle).Length() < Hub * 0.75f);
        });
        spin.Clicked.Bind(_ =>
        {
            // A press by hand was answered when it was let go. This is for keys.
            if (letGoAt != Clock.Frame && !isPulling && !RouletteService.IsSpinning) StartRoutine(PullByKey());
        });
        return Area(Hub, Hub, "Hub").Holds(
            spin.Holds(Title(size: 56, color: Theme.Ink, align: Align.Middle).Says("rouletteSpin"), price = Title(size: Theme.Caption, color: Theme.Ink, align: Align.Middle, name: "price")),
            skip = Button("", () =>
            {
                if (wheel.FinishImmediately()) skip.Object.Active = false;
            }, "skip").Says("rouletteSkip").Pin(Place.Middle).Hidden(),
            completed = Column(0, along: Align.Middle, across: Align.Middle, name: "Completed").Fill().Hidden().Holds(
                Sign(Icon.Check, 84, Theme.Good), Text(size: Theme.Small, align: Align.Middle).Says("rouletteDone")));
    }

    private Flow Result()
    {
        var made = Column(22, (44, 36), Align.Middle, Align.Middle, "Result").OnPanel().Width(640).Pin(Place.Right, -Side - (PrizeWheel.Size - 640) / 2, -46).Hidden();
        return made.Holds(
            Title(align: Align.Middle).Says("rouletteWon"),
            resultTiles = Row(20, along: Align.Middle, name: "Prizes"),
            wonNote = Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Wrapped().Width(552).Says("rouletteInstead"),
            collect = MainButton("", Collect, "collect").Says("takeReward"));
    }

    private void ShowState()
    {
        if (Roulette is not { } open) return;
        var (isSpinning, next) = (RouletteService.IsSpinning, RouletteService.PriceOf(open));
        title.Text = RoulettesList.NameOf(open);
        spin.Object.Active = !isSpinning && next is not null;
        completed.Object.Active = !isSpinning && next is null;
        if (!isSpinning) skip.Object.Active = false;
        price.Text = next is { } gold ? $"{NumberFormatter.NiceNumber(gold)} <sprite=GL>" : "";
        // Other wheels can't be opened while one turns, or while a prize waits.
        others.Object.GetOrAdd<Group>().Usable = showAll.Usable = !isSpinning && rewards.Length == 0;
        // While the wheel runs, no prize is named.
        if (isSpinning)
        {
            prizeName.Text = prizeText.Text = "";
            return;
        }
        others.Show(open.id);
        ShowCaption();
    }

    private void ShowCaption()
    {
        if (Roulette is not { } open || RouletteService.IsSpinning) return;
        var claimed = RouletteService.ClaimedOf(open);
        progress.Text = $"{claimed.Count}/{open.slots.Count}";
        if (selected is not { } slot)
        {
            (prizeName.Text, prizeText.Text, prizeText.Color) = (Texts("rouletteHint"), Texts("rouletteHow"), Theme.Muted);
            prizeName.Color = Theme.Text;
            return;
        }
        var look = RewardLook.Of(open.slots[slot].reward);
        var isWon = claimed.Contains(open.slots[slot].id);
        (prizeName.Text, prizeName.Color) = ($"{look.Name} {look.Amount}".Trim(), look.Color);
        prizeText.Text = isWon ? Texts("rouletteTaken") : ChanceText(RouletteService.ChancesOf(open)[slot]);
        prizeText.Color = isWon ? Theme.Good : Theme.Muted;
    }

    private static string ChanceText(float percent) => string.Format(Texts("rouletteChance"), percent.ToString(percent < 10 ? "0.#" : "0", LocalizationService.Instance.Culture));

    private void ShowPrize(bool isReplaced)
    {
        resultTiles.Object.DestroyChildren();
        resultTiles.Holds([.. rewards.Select(reward => RewardTile.Make(reward, rewards.Length > 1 ? 250 : 420, 300))]);
        wonNote.Object.Active = isReplaced;
        result.FadeIn();
        Focus.Lead(collect);
    }

    private void ShowAll()
    {
        if (Roulette is not { } open) return;
        var (claimed, chances) = (RouletteService.ClaimedOf(open), RouletteService.ChancesOf(open));
        Overlay.Open("rouletteAll", 1120, _ =>
        [
            claimed.Count < open.slots.Count ? null : Text(color: Theme.Good, align: Align.Middle).Says("rouletteAllWon"),
            Grid(4, 248, 268, 16, name: "Slots").Holds([.. open.slots.Select((slot, i) =>
            {
                var isWon = claimed.Contains(slot.id);
                var tile = RewardTile.Make(slot.reward, 248, 224);
                tile.Mark(isWon ? Icon.Check : null, Theme.Good, isWon);
                return Area(248, 268, $"Prize {i + 1}").Holds(tile.Pin(Place.Top),
                    Text(isWon ? Texts("taken") : ChanceText(chances[i]), Theme.Small, Theme.Muted, Align.Middle).Fill(0, 228));
            })]),
        ]);
    }

    /// <summary>Celebrates that the last prize of a roulette is won.</summary>
    private void Celebrate()
    {
        var banner = Row(0, (64, 26), Align.Middle, name: "All won").OnPanel().Pin(Place.Middle).Holds(Title(size: 72, color: Theme.Gold).Says("rouletteAllWon"));
        this.Holds(celebration = banner.Appears());
        sparks.Burst(260);
        // The banner stands still for a while before it goes.
        Tween.Run(2.6f, static _ => { }, banner).InRealTime().Then(() => banner.FadeOut().Then(banner.Object.Destroy));
    }
}
