/*
 * Builds the garage's tool screen and keeps it in step with what the player owns. Every change of
 * tool, whether by card, arrow or screen visit, goes through ClickOnExtension, which stores
 * selectedExt, redraws with ShowTools, moves the camera and raises OnExtensionSwitchedEvent. A
 * purchase runs through BuyGarageExtension, which adds the tool to CarPark.Now.Extensions only
 * once the server has accepted it. That collection decides which tools stand in the garage and
 * which captions and prices are drawn.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Account.Api;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Views;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tools;

/// <summary>Where the player leafs through the tools of his garage and buys what he lacks. Much of the tuning waits for one of them.</summary>
[OnScreens(ScreenId.Extensions)]
public sealed class GarageExtensionsController : Component, IScreenPart, IExtensionsMenu
{
    /// <summary>
    /// The cards on the shelf are made in this order, so an index into one is an index into the
    /// other.
    /// </summary>
    private static readonly GarageExtension[] Kinds = Enum.GetValues<GarageExtension>();

    /// <summary>
    /// Filled from the scene on waking, with one tool for each kind, as a second of the same kind
    /// would make ToDictionary throw. A kind with no object in the scene is allowed, so lookups by
    /// the chosen kind must cope with null.
    /// </summary>
    private Dictionary<GarageExtension, Extension> tools = [];
    private ToggleGroup choices = null!;
    private Scroll shelf = null!;
    private Label Name = null!, Description = null!, extPriceText = null!;
    private Button buyExtButton = null!;

    /// <summary>
    /// The event is static and outlives the screen, so its listeners are dropped when the loop
    /// restarts.
    /// </summary>
    static GarageExtensionsController() => Loop.Restarted += OnExtensionSwitchedEvent.Clear;

    /// <summary>The player looks at another tool: its number.</summary>
    public static Signal<int> OnExtensionSwitchedEvent { get; } = new();

    Signal<int> IExtensionsMenu.Switched => OnExtensionSwitchedEvent;

    /// <summary>Nothing in the game reads it.</summary>
    public static GarageExtensionsController? instance => Current<GarageExtensionsController>.It;

    /// <summary>
    /// Survives between visits: when a payload names no tool, Open goes back to the one chosen
    /// last.
    /// </summary>
    public GarageExtension selectedExt { get; private set; } = GarageExtension.BalancingStand;

    /// <param name="visit">Its payload names the tool that the player is sent to.</param>
    public void Open(ScreenVisit visit) => ClickOnExtension(Enum.TryParse<GarageExtension>(visit.Payload, out var wanted) ? wanted : selectedExt);

    protected override void OnWake()
    {
        Current<GarageExtensionsController>.It = this;
        Current<IExtensionsMenu>.It = this;
        // Hidden objects are included because UpdateGarageExtensions switches off the tools that
        // the player lacks, and those must be found too.
        tools = Scenes.All<Extension>(hidden: true).ToDictionary(static tool => tool.extType);
        foreach (var tool in tools.Values)
        {
            // The camera is given a child of the tool, raised to the height that the tool's view
            // asks for, and knows it by the number of the tool's kind.
            var middle = new SceneObject("Middle", tool.Object).Transform;
            middle.LocalPosition = new Vector3(0, tool.View.Height, 0);
            CamGarage.Instance?.AddEquipment((int)tool.extType, middle, tool.View.Width, tool.View.Heading);
        }
        // The group hands over an index. A negative one, which means that no card is chosen, is
        // raised to 0 and so leads to the first tool.
        this.Holds(Area(name: "Tools").Fill().Holds(
            Column(16, (30, 26), name: "Sheet").OnPanel().Width(470).Pin(Place.TopRight).Holds(
                Name = Title(size: Theme.Title - 8, name: "Name").With(static name => name.Overflow = Overflow.Shrink),
                Description = Text(size: Theme.Small, color: Theme.Muted, name: "Description").Wrapped(),
                extPriceText = Title(size: Theme.Caption, name: "extPriceText"),
                buyExtButton = MainButton(" ", BuyGarageExtension, "buyExtButton").Says("buy")),
            Row(14, name: "Shelf").Pin(Place.BottomLeft).With(static shelf => shelf.RectOf().AnchorMax = Place.BottomRight).Holds(
                IconButton(Icon.Left, () => NextOrPreviousExt(next: false), "Previous tool"),
                IconButton(Icon.Right, () => NextOrPreviousExt(next: true), "Next tool"),
                shelf = Scroll(choices = Row(12, name: "Choices").OneOf(index => ClickOnExtension(Kinds[Math.Max(index, 0)])), horizontal: true)
                    .Height(108).Grow())));
        CarPark.ExtensionsLoaded.RefreshWhileShown(this, ShowTools);
        // The price label stays empty here. ShowTools finds it by the name "Price" and fills it,
        // so the two names must agree.
        foreach (var tool in Kinds)
            choices.Holds(ChoiceCard(name: tool.ToString(), padding: (20, 14), gap: 2).Holds(
                Text(size: Theme.Small).Says(NameOf(tool)), Text(size: Theme.Small, color: Theme.Muted, name: "Price")));
    }

    protected override void OnDisabled()
    {
        CamGarage.Instance?.ActivateGarageEquipmentCam(CamGarage.Leave);
        tools.GetValueOrDefault(selectedExt).Alive()?.Highlight(false);
        // ShowTools makes the chosen tool visible even if it is not owned, so this hides it again
        // when the player leaves.
        UpdateGarageExtensions();
    }

    /// <summary>Shows the tools that the player owns.</summary>
    public static void UpdateGarageExtensions()
    {
        foreach (var tool in Scenes.All<Extension>(hidden: true)) tool.Object.Active = tool.IsOwned;
    }

    public void ClickOnExtension(GarageExtension tool)
    {
        // Stored first, because ShowTools takes the tool to draw from this property.
        selectedExt = tool;
        ShowTools();
        CamGarage.Instance?.ActivateGarageEquipmentCam((int)tool);
        OnExtensionSwitchedEvent.Raise((int)tool);
    }

    /// <summary>Goes on to the tool beside the chosen one. After the last comes the first, and the other way round.</summary>
    public void NextOrPreviousExt(bool next)
    {
        var index = Array.IndexOf(Kinds, selectedExt);
        // Going back adds Length - 1 instead of taking 1 away, which keeps the sum from falling
        // below zero. With five tools, back from index 0 gives (0 + 4) % 5 = 4, the last, and on
        // from 4 gives 5 % 5 = 0.
        ClickOnExtension(Kinds[(index + (next ? 1 : Kinds.Length - 1)) % Kinds.Length]);
    }

    /// <summary>
    /// The price list is read by the tool's number in the enum. While the list is not there, or if
    /// it is too short, the price is 0 SL.
    /// </summary>
    private static Price PriceOf(GarageExtension tool) =>
        CarPark.Now.Info?.garageExtensionsPrices.ElementAtOrDefault((int)tool) is { } price
            ? new Price(price.currency, price.amount) : new Price(Currency.SL, 0);

    /// <summary>The caption of a button that leads to a tool which the player lacks.</summary>
    /// <param name="text">The key of a text with a gap for the tool's name.</param>
    public static string AskFor(GarageExtension tool, string text = "needTool") =>
        string.Format(LocalizationService.Instance.GetTextByKey(text), LocalizationService.Instance.GetTextByKey(NameOf(tool)));

    /// <summary>
    /// Text keys count from 1 and the enum's numbers do not: the tool with number 0 has the name
    /// "ext1" and the description "extD1".
    /// </summary>
    private static string NameOf(GarageExtension tool) => $"ext{(int)tool + 1}";

    private static bool IsOwned(GarageExtension tool) => CarPark.Now.Extensions.Contains(tool);

    private void ShowTools()
    {
        // Has to come before the chosen tool is switched on, since it would hide that tool again
        // if the player lacks it.
        UpdateGarageExtensions();
        // The chosen tool is shown even if the player has not bought it yet.
        tools.GetValueOrDefault(selectedExt)?.Object.Active = true;
        var glows = Store.Main.GetInt(SettingKeys.Outline) == 1;
        // Goes through all the tools so that the one chosen before loses its outline.
        foreach (var tool in tools.Values) tool.Highlight(glows && tool.extType == selectedExt);
        var (texts, index) = (LocalizationService.Instance, Array.IndexOf(Kinds, selectedExt));
        // Set silently, as a reported change would call ClickOnExtension, which calls this method
        // again.
        choices.SetSilently(index);
        var cards = choices.Transform.Children;
        for (var i = 0; i < Kinds.Length; i++)
            cards[i].Object.Find("Price")!.Get<Label>()!.Text = IsOwned(Kinds[i]) ? texts.GetTextByKey("buyed") : PriceOf(Kinds[i]).ToString();
        shelf.Center(cards[index].Object.Get<Rect>()!);
        (Name.Text, Description.Text) = (texts.GetTextByKey(NameOf(selectedExt)), texts.GetTextByKey($"extD{(int)selectedExt + 1}"));
        (extPriceText.Text, extPriceText.Color) = IsOwned(selectedExt)
            ? (texts.GetTextByKey("buyed"), Theme.Good) : (PriceOf(selectedExt).ToString(), Theme.Text);
        buyExtButton.Object.Active = !IsOwned(selectedExt);
    }

    private async Task BuyGarageExtension()
    {
        // Kept in a local, because the player may move on to another tool while the question or
        // the server's answer is awaited.
        var tool = selectedExt;
        if (!await Deal.Agrees(this, "buyExtQuest", PriceOf(tool))) return;
        if (!await ServerApi.Garage.BuyGarageExtension(tool).Told()) return;
        CarPark.Now.Extensions.Add(tool);
        PlayfabController.ReportAppMetricaEvent("BuyGarageExtension", "ext", tool.ToString());
        PlayfabController.WriteEvent("garage_extension", new() { ["ext"] = tool.ToString() });
        // Checked after the new tool has been added, so the purchase that completes the set is the
        // one that reports it.
        if (Array.TrueForAll(Kinds, IsOwned))
            PlayfabController.ReportAppMetricaEvent("Funnel", "AllGarageExtensions", Kinds.Length);
        if (tool == GarageExtension.BalancingStand) Journal.Count(Feat.BalancingStand);
        SoundManager.instance?.PlayClip(SoundManager.instance.upgradeGarage);
        CarPark.Now.TellExtensions();
        // The buy button is hidden for a tool that is owned, so the focus goes to the tool's card,
        // but only if the screen still runs and the player has not moved on.
        if (Running && selectedExt == tool) Focus.Lead(choices.Transform.Children[Array.IndexOf(Kinds, tool)].Object.Get<Toggle>()!);
    }
}
