// To build a screen, write a component that lays itself out in OnWake and mark it [OnScreens(ScreenId.CarShop)]; nothing here changes.
// It is made when one of its screens first opens, fills the space below the header, and is hidden on all other screens (OnDisabled).
// If it does something each time a screen opens, it is an IScreenPart: Open tells the screen, the one before and what came with it.
// What is only looked at in passing, such as a profile, lies over the screen before, which goes on below: see GarageScreen.LiesOver. The lowest
// screen is called the ground.
// If it tells what the player has or lacks, it is an IRenews: he may have bought it on a screen that lay over it.

using Orvo.Engine.Audio;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Views;
using Orvo.Game.Shell;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;

namespace Orvo.Game.Garage;

/// <summary>
/// The screens of the garage, of which one is open. Opening another hides what belongs to the old one, remembers it for the way back and tells
/// everybody. The tuning of the car, from the list to the purchase, stands in further files of this class.
/// </summary>
public sealed partial class UiController : Component, IGarageScreens, IDonateOffers
{
    /// <summary>Screens up to this number, from the main one to the choice of a car, open again and begin anew when they are open already.</summary>
    private const int LastToRepeat = 5;

    private Component[] others = [];
    /// <summary>Whether any screen has been opened yet. Until then <see cref="currentScreenID"/> only says "main".</summary>
    private bool isOpen;

    static UiController()
    {
        Loop.Restarted += static () =>
        {
            OnScreenSwitchedEvent.Clear();
            GroundSwitched.Clear();
            (startScene, startPayload, hasOffered) = (ScreenId.Main, null, false);
        };
        Probes.Add("screen", static () => Current<UiController>.It?.currentScreenID);
        PlayCommands.Add("screen", static command =>
        {
            var wanted = (int)command.Number(0);
            if (instance is not { } screens) command.Fail("there is no garage here");
            else if (!GarageScreen.All.ContainsKey(wanted)) command.Fail("there is no such screen");
            else screens.SwitchScreen(wanted);
        });
    }

    /// <summary>The new screen and the one before, once it is open.</summary>
    public static Signal<int, int> OnScreenSwitchedEvent { get; } = new();

    Signal<int, int> IGarageScreens.Switched => OnScreenSwitchedEvent;
    Signal<int, int> IGarageScreens.GroundSwitched => GroundSwitched;

    /// <summary>The garage's screens, while the player is in the garage.</summary>
    public static UiController? instance => Current<UiController>.It ??= Scenes.First<UiController>();

    public int currentScreenID { get; private set; } = ScreenId.Main;

    int IGarageScreens.CurrentScreen => currentScreenID;

    /// <summary>The way back; the latest screen is on top.</summary>
    public Stack<int> uiStack { get; } = [];

    /// <summary>The garage's screens on a canvas of their own.</summary>
    /// <param name="others">What lies over them on another canvas; the car makes room for that too.</param>
    public static UiController Create(params IEnumerable<Component> others)
    {
        var made = Kit.New<UiController>("Garage screens").Fill();
        made.others = [.. others];
        Canvas.Create("Garage").Holds(made);
        return made;
    }

    public void SwitchScreen(int screenId) => SwitchScreen(screenId, null);

    /// <param name="payload">For the screen's parts: see <see cref="ScreenVisit"/>.</param>
    /// <param name="pushToStack">Whether the way back leads to the screen that is open now. If not, the new one takes its place.</param>
    public void SwitchScreen(int screenID, string? payload, bool pushToStack = true)
    {
        Log.Info($"Screen switched: {screenID}");
        // Old links and the server's data may name a screen that this version does not have.
        if (ScreenParts.Of(screenID).Count == 0) return;
        var liesOver = isOpen && GarageScreen.LiesOver(screenID);
        // From one player's profile one may go on to another's.
        var isOpenAlready = screenID == currentScreenID && screenID > LastToRepeat && !(liesOver && payload is not null);
        if (Refuses(screenID) || isOpenAlready) return;
        var from = currentScreenID;
        if (screenID == ScreenId.Main) uiStack.Clear();
        if (liesOver && pushToStack) Cover();
        else if (!liesOver || depth == 0) LeaveGround(pushToStack);
        var (isGround, groundBefore) = (depth == 0, layers[0].Screen);
        (currentScreenID, isOpen) = (screenID, true);
        Focus.Enter(FocusPlace);
        Show(new ScreenVisit(screenID, from, payload));
        // A part may have led on to another screen, which has been announced already.
        if (isGround && screenID == (depth == 0 ? currentScreenID : layers[0].Screen)) GroundSwitched.Raise(screenID, groundBefore);
        if (currentScreenID == screenID) Announce(from);
    }

    protected override void OnWake()
    {
        Current<UiController>.It = this;
        Current<IGarageScreens>.It = this;
        Current<IDonateOffers>.It = this;
        this.Holds(Ground, dusk, Layout());
        layers.Add(new Layer(space));
        Object.Add<FreeSpace>(free => free.Screens = [space, .. others]);
        Object.Add<SpecialMode>(mode => mode.specialBG = EventGlow());
        ShowHeader(null);
        LocalizationService.Instance.OnChangeLocalization.Add(this, Translate);
    }

    protected override void OnDestroyed()
    {
        Focus.LeaveScreens();
        ForgetOffers();
        // Maps begin at full loudness.
        Sound.Set(AmbientController.AmbienceLoudness, 1);
    }

    private void Show(ScreenVisit visit)
    {
        var wanted = ScreenParts.Of(visit.Screen);
        var layer = Front;
        layer.Visit = visit;
        foreach (var (type, part) in layer.Parts.ToArray())
            if (!wanted.Contains(type)) part.Object.Active = false;
        // A part that closes may lead on to another screen, as may one that opens.
        if (currentScreenID != visit.Screen) return;
        ShowHeader();
        foreach (var type in wanted)
        {
            var part = layer.PartOf(type);
            part.Object.Active = true;
            (part as IScreenPart)?.Open(visit);
            if (currentScreenID != visit.Screen) return;
        }
    }

    // What lies open below the settings is laid out anew at once, all else when the player sees it the next time.
    private void Translate()
    {
        foreach (var layer in layers) layer.Outdated.UnionWith(layer.Parts.Keys);
        if (Front.Visit is { } shown && !SettingsScreens.Has(shown.Screen) && shown.Screen == currentScreenID) Show(shown);
        else if (isOpen) ShowHeader();
    }

    // The sounds of the hall are louder on some screens than on others.
    private static void ApplyAmbience(int screen)
    {
        var settings = OrvoSettings.Instance;
        Sound.Set(AmbientController.AmbienceLoudness, settings.ambienceSoundMap.GetValueOrDefault(screen, settings.defaultAmbienceMute));
    }

    private void Announce(int from)
    {
        ApplyAmbience(currentScreenID);
        SettingsScreens.MakeWay(currentScreenID);
        OnScreenSwitchedEvent.Raise(currentScreenID, from);
        TellNotes();
    }
}
