/*
 * Builds the screen parts of the car meet and fills them with a player's data. Make runs first: it
 * hangs the toggle, the gas hint and the list of parked cars on the roadside layer, and keeps the
 * card under the component itself. Card sets the fields that Fill and FillWear write to later, so
 * neither may run before it. ShowPlayerView reads a player's card, calls Fill, adds FillWear for
 * the player's own car, and then makes the panel visible. UpdateParked rebuilds the list
 * independently of the card.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Performance;
using Orvo.Game.Data;
using Orvo.Game.Match.Cars;
using Orvo.Game.Widgets;
using Orvo.Online.Rooms;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

// The card of a parked car: who owns it, what it can do, and what is built into it.
public sealed partial class CongregationMode
{
    // The value that fills a stat's strip: the most that a car's cards count for, as in CardStats.Most.
    private const float FullStat = 450;
    private static readonly Color[] StatColors = [Theme.Bad, Theme.Info, Theme.Gold, Theme.Good];

    /// <summary>
    /// One index ties together a stat's label, its strip, its colour in StatColors, its sprite tag
    /// and its value in the card's Stats. Reordering one of them means reordering all.
    /// </summary>
    private readonly Label[] stats = new Label[4];
    private readonly Progress[] statStrips = new Progress[4];
    private Toggle congregationToogle = null!;
    /// <summary>
    /// OnFrame switches this hint on while the car is on show, the player is at the wheel and the
    /// car's controls are enabled.
    /// </summary>
    private Component driveOn = null!;
    private Component congregationPanel = null!;
    /// <summary>
    /// ShowPlayerView hides this for other players' cards, since FillWear is not run for them and
    /// old values would remain.
    /// </summary>
    private Component _damagePanel = null!;
    private CareerRank rankImage = null!;
    private Label nickName = null!, carClassText = null!, totalRacesText = null!, totalWinsText = null!;
    private Progress carClassValue = null!, _oilPanel = null!, _tiresPanel = null!;
    private Label oilValue = null!, tiresValue = null!, wheelTypeValue = null!;
    private Flow cardsParent = null!;
    private Flow parked = null!;

    /// <param name="roadside">The layer with everything that a driver reads and presses; the card lies over it.</param>
    internal static CongregationMode Make(Component roadside)
    {
        var made = New<CongregationMode>("Car meet").Fill();
        roadside.Holds(
            Row(name: "Show or drive").Pin(Place.TopLeft, 40, -40).Holds(
                made.congregationToogle = Choice("", changed: made.CongregationModeSelector, name: "Show the car").Says("showCar").QuietOnRoad(),
                made.driveOn = KeyCaps.AtHand(InputManager.Game.Actions.Gas).Hidden()),
            made.parked = Column(8, name: "Parked cars").Width(300).Pin(Place.Left, 40).QuietOnRoad(0.5f, 0.8f));
        return made.Holds(made.congregationPanel = made.Card());
    }

    private Component Card()
    {
        // The labels and strips must exist before the layout below, which puts them into its rows.
        for (var i = 0; i < stats.Length; i++)
        {
            stats[i] = Text("", Theme.Small, align: Align.End).With(HudLook.Digits).Size(60, 30);
            statStrips[i] = Progress(0, StatColors[i], 12).Grow();
        }
        // The card starts hidden and is shown once it is filled. Its close button goes through
        // ClosePlayerView, which also forgets whose card is displayed; hiding the panel alone
        // would leave CurrentlyDisplayed true for that player.
        return Column(16, 28, name: "Car card").OnPanel().Width(720).Pin(Place.Right, -60).Hidden().LiesOverRoad().Holds(
            Row().Holds(
                rankImage = CareerRank.Make(64),
                nickName = Title().With(static label => (label.Plain, label.Overflow) = (true, Overflow.Dots)).Grow(),
                IconButton(Icon.Close, () => ClosePlayerView(needSound: true), "Close the card").AsBack()),
            Row().Holds(carClassText = Title("", Theme.Caption).Size(150, 44), carClassValue = Progress(0, Theme.Accent).Grow()),
            Column(8).Holds([.. stats.Select((stat, i) => Row().Holds(Text($"<sprite={i}>", Theme.Normal), statStrips[i], stat))]),
            Row(32).Holds(totalRacesText = Text(color: Theme.Muted), totalWinsText = Text(color: Theme.Muted)),
            cardsParent = Grid(9, 66, 88, 8, name: "Cards"),
            _damagePanel = Column(8, name: "Wear").Holds(
                Row().Holds(oilValue = Text("", Theme.Small).Size(260, 30), _oilPanel = Progress(0, Theme.Gold, 12).Grow()),
                Row().Holds(tiresValue = Text("", Theme.Small).Size(260, 30), _tiresPanel = Progress(0, Theme.Text, 12).Grow()),
                wheelTypeValue = Text("", Theme.Small)));
    }

    /// <summary>Lists the players whose parked cars can be looked at.</summary>
    public void UpdateParked(IEnumerable<RoomPlayer> players)
    {
        // The list is built anew from the players given, so a call must pass all who are to stay
        // in it.
        parked.Object.DestroyChildren();
        foreach (var player in players)
        {
            // The player opens his own card by tapping his car while it is on show.
            if (player.IsLocal) continue;
            var button = CongregationModeButton.Make();
            button.Init(player);
            parked.Holds(button);
        }
    }

    /// <summary>
    /// Expects at least four values in the card's Stats, one for each label.
    /// </summary>
    private void Fill(RoomPlayer player, CongregationCard card)
    {
        // A player without a name is shown by his id.
        nickName.Text = string.IsNullOrEmpty(player.Name) ? player.UserId : player.Name;
        rankImage.SetRankSprite(Assets.Load<SpriteAtlas>("Career/CareerRank_Atlas")?[$"Rank_{player.GetPropertyOfType<int>("careerMedal")}"],
            player.GetPropertyOfType<int>("careerLevel"));
        for (var i = 0; i < stats.Length; i++)
        {
            stats[i].Text = card.Stats[i].ToString();
            // A stat of 225 fills half of the strip: 225 / 450 = 0.5.
            statStrips[i].Value = card.Stats[i] / FullStat;
        }
        carClassText.Text = $"{Say("class")} {card.Class}";
        carClassValue.Value = card.ClassFill;
        totalRacesText.Text = $"{Say("races")}: {card.TotalRaces}";
        totalWinsText.Text = $"{Say("wins")}: {card.TotalWins}";
        // The cells of the card shown before go first, or the new ones would be added to them.
        cardsParent.Object.DestroyChildren();
        cardsParent.Holds([.. card.Cards.Select(part => Cell(part, card.Cards))]);
    }

    private void FillWear(LerpCar car)
    {
        // Both are fractions of 1. The cast below cuts decimals off, so 0.876 reads as 87%.
        var (oil, tires) = (car.Tacom.oilLevel, car.Tacom.tiresCondition);
        (_oilPanel.Value, _tiresPanel.Value) = (oil, tires);
        oilValue.Text = $"<color=#FFD7B8>{Say("oil")}</color> {(int)(oil * 100)}%";
        tiresValue.Text = $"<color=#FFD7B8>{Say("tires")}</color> {(int)(tires * 100)}%";
        // The text's key is put together from driveShort and the car's WheelTypeChoice, so a new
        // choice needs a text under such a key.
        wheelTypeValue.Text = $"<color=#FFD4C9>{Say("wheelType")}</color> {Say($"driveShort{car.Controller.WheelTypeChoice}")}";
    }

    /// <summary>A broken card is grey. What the card does is explained when the mouse rests on it, the focus reaches it, or it is pressed.</summary>
    private static Component Cell(ItemSettings card, IReadOnlyCollection<ItemSettings> all)
    {
        var pictures = OrvoDatabase.Instance;
        var cell = Picture(Sprite(pictures.cardsBgSprite[card.rarity]), name: card.typeID.ToString());
        if (card.condition == 0) cell.Color = Theme.Disabled;
        // The click looks up the tooltip on the cell, so Tip has to come with the button.
        cell.Tip(CardTexts.Explain(card, all)).Object.Add<Button>().Clicked.Bind(static cell => cell.Object.Get<Tooltip>()!.Tell());
        return cell.Holds(Picture(Sprite(pictures.cardsItemsSprite[(int)card.typeID])).Fill(5, 8, 5, 8));

        Sprite? Sprite(string name) => pictures.GetSpriteByNameAndType(name, OrvoDatabase.SpriteType.Cards);
    }

    private static string Say(string key) => LocalizationService.Instance.GetTextByKey(key);
}
