using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Account;

/// <summary>
/// Decides how the player signs in. Nobody is asked at his first start: he plays as a guest, and can link his game account later. He is asked only
/// when what he chose before can't be done.
/// </summary>
public sealed class SocialLogin : Component
{
    public const string Google = "Google";
    public const string AndroidId = "AndroidId";

    private const string TypeKey = "LoginType";

    private Component loginTypePanel = null!;
    private Button googleButton = null!;

    public static SocialLogin Make()
    {
        var made = New<SocialLogin>("SocialLogin").Fill();
        return made.Holds(made.loginTypePanel = Area(name: "loginTypePanel").On(Theme.Ink.WithAlpha(0.72f), catches: true).Fill().Holds(
            Column(24, (72, 56), Align.Middle).OnPanel().Width(860).Pin(Place.Middle).Holds(
                Sign(Icon.Person, 96, Theme.Accent),
                Title(align: Align.Middle).Says("loginTypeTitle"),
                Text(align: Align.Middle).Wrapped().Says("guestLoginWarning"),
                Area(0, 8),
                made.googleButton = MainButton("", () => made.Choose(Google), "googleButton").Says("loginWithAccount"),
                Button("", () => made.Choose(AndroidId), "androidButton").Says("loginAsGuest"))).Hidden());
    }

    /// <summary>Signs in as the player did before.</summary>
    public void GoogleSignIn() => LoginWithType(PlayfabController.AccountLinked ? Google : Store.Main.GetText(TypeKey, AndroidId));

    public void LoginWithType(string value)
    {
        if (value is not (Google or AndroidId))
        {
            Remember(null);
            Report("ShowLoginType", null);
            Ask();
            return;
        }
        Remember(value);
        loginTypePanel.Object.Active = false;
        PlayfabController.instance?.PlayfabLogin(value == Google);
    }

    /// <summary>The game account does not answer for the player. He can go on as a guest.</summary>
    public void GoogleLoginFailed()
    {
        googleButton.Usable = false;
        googleButton.Says("googleButtonOff");
        Ask();
    }

    internal static void Remember(string? type)
    {
        if (type is null) Store.Main.Delete(TypeKey);
        else Store.Main.Set(TypeKey, type);
    }

    private static void Report(string what, string? value) => PlayfabController.ReportAppMetricaEvent(PlayfabController.NewcomersEvent, what, value);

    private void Choose(string value)
    {
        if (!Store.Main.Has(TypeKey) && !PlayfabController.AccountLinked) Report("ShowLoginTypeResponse", value);
        LoginWithType(value);
    }

    private void Ask()
    {
        Report("GuestLoginPanel", "Show");
        loginTypePanel.Object.Active = true;
    }
}
