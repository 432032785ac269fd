using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using Orvo.Online;
using Orvo.Online.Backend;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell.Settings;

/// <summary>The garages that can be opened on this computer, each with buttons to open it and to forget it here.</summary>
public sealed class GarageList : Component
{
    private Component heading = null!, rows = null!;
    private Label fault = null!;

    public static GarageList Make()
    {
        var made = Column(10, name: "Garages").Object.Add<GarageList>();
        return made.Holds(
            made.heading = SettingsScreen.Heading("garagesHeading").Hidden(),
            made.fault = Text(size: Theme.Small, color: Theme.Muted, name: "garagesFault").Wrapped().Hidden(),
            made.rows = Column(10, name: "Rows"));
    }

    /// <summary>Asks the server anew which garages there are, if the list is on show.</summary>
    public void Renew()
    {
        if (Object.ActiveInTree) Load().ByItself();
    }

    protected override void OnEnabled()
    {
        Nickname.NickNameChanged += OnRenamed;
        Load().ByItself();
    }

    protected override void OnDisabled() => Nickname.NickNameChanged -= OnRenamed;

    private void OnRenamed(string name) => Renew();

    private async Task Load()
    {
        if (PlayfabController.instance is not { IsSignedIn: true }) return;
        List<KeptGarage> garages = [];
        try
        {
            garages = await PlayfabController.GetGarages();
            fault.Object.Active = false;
        }
        catch (BackendException problem)
        {
            (fault.Text, fault.Object.Active) = (Deal.Explain(problem.Error), true);
        }
        if (IsDestroyed) return;
        rows.Object.DestroyChildren();
        // A player who plays alone and has a single garage has nothing to choose.
        var isShown = garages.Count > 1 || OnlineServices.IsShared && garages.Count > 0;
        heading.Object.Active = isShown;
        if (isShown) rows.Holds([.. garages.Select(Line)]);
    }

    private Component Line(KeptGarage garage) => Row(16, (24, 12), name: "Garage").OnCard().Holds(
        Sign(garage.IsOpen ? Icon.Home : Icon.Car, color: garage.IsOpen ? Theme.Accent : Theme.Muted),
        Column(2).Grow().Holds(
            // Players choose their names, so tags in them are shown as plain letters.
            Text(garage.Name ?? garage.Player, name: "garageName").With(static name => (name.Plain, name.Overflow) = (true, Overflow.Dots)),
            Text(size: Theme.Small, color: Theme.Muted).Says(garage.IsOpen ? "garageOpen" : garage.IsLinked ? "garageLinked" : "garageOfGuest")),
        garage.IsOpen ? null : Button("", () => Open(garage), "openGarage").Says("openGarage"),
        IconButton(Icon.Trash, () => Forget(garage), "forgetGarage").Tells("forgetGarage"));

    private static Task Open(KeptGarage garage) => PlayfabController.instance!.OpenGarage(garage).Told();

    private async Task Forget(KeptGarage garage)
    {
        var question = garage.IsLinked ? "forgetLinkedQ" : "forgetGuestQ";
        if (!await Deal.Agrees(this, LocalizationService.Instance.GetTextByKey(question).Replace("<name>", garage.Name ?? garage.Player))) return;
        if (await PlayfabController.instance!.ForgetGarage(garage).Told()) Renew();
    }
}
