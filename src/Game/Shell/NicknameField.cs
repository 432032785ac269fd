using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Account;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell;

/// <summary>Shows the player's name and lets him change it. If the new name is refused, the field shows the old one again.</summary>
public sealed class NicknameField : Component
{
    private const float MessageSeconds = 2;

    private TextInput nicknameIF = null!;
    private Button changeButton = null!;
    private Component nicknameLoading = null!;

    public static NicknameField Make()
    {
        var made = Row(12, name: "nickname").Object.Add<NicknameField>();
        return made.Holds(
            made.nicknameIF = TextInput(submitted: name => made.SetNickname(name).ByItself(), maxLength: Nickname.NICKNAME_LIMIT, name: "nicknameIF").Grow()
                .With(field =>
                {
                    field.IsLatin = true;
                    field.Changed.Bind(_ => made.ShowUse());
                }),
            made.nicknameLoading = Spinner(44).Named("nicknameLoading").Hidden(),
            made.changeButton = Button("", () => made.SetNickname(made.nicknameIF.Text), "changeNickname").Says("changeNickname"));
    }

    public async Task SetNickname(string nickname)
    {
        if (nickname == Identity.Now.DisplayName) return;
        if (Nickname.Check(nickname) is { } fault)
        {
            Refuse(Texts(fault));
            return;
        }
        if (!await Deal.Agrees(this, "changeNicknameQ", new Price(Currency.GL, Nickname.Price)))
        {
            Show(Identity.Now.DisplayName);
            return;
        }
        SetBusy(true);
        var refusal = await Nickname.Change(nickname);
        if (IsDestroyed) return;
        SetBusy(false);
        if (refusal is null) AnimationManager.instance?.ShowPopUpMessage(Texts("nameSuccess"), MessageSeconds);
        else Refuse(refusal);
    }

    protected override void OnEnabled()
    {
        Nickname.NickNameChanged += Show;
        Show(Identity.Now.DisplayName);
    }

    protected override void OnDisabled() => Nickname.NickNameChanged -= Show;

    private static string Texts(string key) => LocalizationService.Instance.GetTextByKey(key);

    private void Show(string? name)
    {
        nicknameIF.SetSilently(name ?? "");
        ShowUse();
    }

    // While the field holds the player's present name, there is nothing to change.
    private void ShowUse() => changeButton.Usable = nicknameIF.Usable && nicknameIF.Text != Identity.Now.DisplayName;

    private void SetBusy(bool busy)
    {
        nicknameLoading.Object.Active = busy;
        nicknameIF.Usable = !busy;
        ShowUse();
    }

    private void Refuse(string reason)
    {
        AnimationManager.instance?.ShowPopUpMessage(reason);
        SoundManager.instance?.PlayClip(OrvoSettings.Instance.errorClip);
        Show(Identity.Now.DisplayName);
    }
}
