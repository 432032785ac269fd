using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Online;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Account;

/// <summary>
/// Decides how the player signs in. A newcomer at a shared server chooses: with a game account, which can be one that he has on another computer
/// already, or as a guest. Later he is asked only when the way that he chose does not work.
/// </summary>
public sealed class SocialLogin : Component
{
    /// <summary>The ways to sign in, as they are stored: with the game account, or as the guest of this installation.</summary>
    public const string Google = "Google";
    public const string AndroidId = "AndroidId";

    private const string TypeKey = "LoginType";

    private Component loginTypePanel = null!;
    private Label keepsGarage = null!;
    private Button googleButton = null!;

    public static SocialLogin Make()
    {
        var made = New<SocialLogin>("SocialLogin").Fill();
        // A server for this computer alone has no garages of other computers, so a code would be of no use.
        var isShared = OnlineServices.IsShared;
        return made.Holds(made.loginTypePanel = StartQuestion.Make("loginTypePanel", Icon.Person, "loginTypeTitle",
            made.keepsGarage = Text().Wrapped().Says("loginKeepsGarage").Hidden(),
            Text().Wrapped().Says(isShared ? "guestLoginWarning" : "loginHereOnly"),
            Area(0, 8),
            made.googleButton = MainButton("", () => made.Choose(Google), "googleButton").Says("loginWithAccount"),
            Button("", () => made.Choose(AndroidId), "androidButton").Says("loginAsGuest"),
            isShared ? Line() : null,
            isShared ? CarryField.Make("carryTake", () => made.Choose(Google)) : null));
    }

    /// <summary>The question covers the start menu's line of status: at a shared server it is taller, with a field for a code.</summary>
    public bool IsOverStatus => OnlineServices.IsShared && loginTypePanel.Object.Active;

    /// <summary>
    /// The player has played alone at the server inside this game, which he shares now. Both ways to sign in open the garage that he has there, and it
    /// stays in his list if he types a code.
    /// </summary>
    private static bool HasGarageHere => OnlineServices.IsShared && OnlineServices.Address.IsInside && Store.Main.Has(Identity.LastKey);

    /// <summary>Signs in as the player did before, or asks him.</summary>
    public void GoogleSignIn() => LoginWithType(PlayfabController.AccountLinked ? Google : Store.Main.GetText(TypeKey));

    public void LoginWithType(string value)
    {
        if (value is not (Google or AndroidId))
        {
            // On a server for this computer alone a newcomer becomes a guest unasked. He chooses at his first shared server.
            if (!Store.Main.Has(TypeKey) && !OnlineServices.IsShared)
            {
                PlayfabController.instance?.PlayfabLogin(false);
                return;
            }
            Remember(null);
            Report("ShowLoginType", null);
            Ask();
            return;
        }
        Remember(value);
        loginTypePanel.Object.Active = false;
        PlayfabController.instance?.PlayfabLogin(value == Google);
    }

    /// <summary>The game account can't be signed in. The player can go on as a guest.</summary>
    public void GoogleLoginFailed()
    {
        googleButton.Usable = false;
        googleButton.Says("googleButtonOff");
        Ask();
    }

    /// <param name="type">Null when the player is to be asked again.</param>
    internal static void Remember(string? type) => Store.Main.Set(TypeKey, type ?? "");

    private static void Report(string what, string? value) => PlayfabController.ReportAppMetricaEvent(PlayfabController.NewcomersEvent, what, value);

    private void Choose(string value)
    {
        if (Store.Main.GetText(TypeKey).Length == 0 && !PlayfabController.AccountLinked) Report("ShowLoginTypeResponse", value);
        LoginWithType(value);
    }

    private void Ask()
    {
        Report("GuestLoginPanel", "Show");
        keepsGarage.Object.Active = HasGarageHere;
        loginTypePanel.Object.Active = true;
    }
}
