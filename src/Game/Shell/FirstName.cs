using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Shell;

/// <summary>Asks a newcomer for his name. The field already holds a suggestion, so that he can go on at once.</summary>
public sealed class FirstName
{
    private const int MostSuggestions = 10;

    private readonly TextInput field;
    private readonly Label fault;
    private readonly Button takeButton;
    private string suggested = "";

    public FirstName()
    {
        Question = StartQuestion.Make("firstName", Icon.Person, "firstNameTitle",
            Text(color: Theme.Muted).Wrapped().Says("firstNameText"),
            Row(12).Holds(
                field = TextInput(submitted: _ => Take().ByItself(), maxLength: Nickname.NICKNAME_LIMIT, name: "nameField").Grow()
                    .With(static field => (field.OffersText, field.IsLatin) = (true, true)),
                IconButton(Icon.Refresh, Suggest, "anotherName")),
            fault = Text(size: Theme.Small, color: Theme.Bad, name: "nameFault").Wrapped(),
            takeButton = MainButton("", Take, "takeName").Says("firstNameTake"));
        // What was said of another name no longer holds.
        field.Changed.Add(_ => fault.Text = "");
    }

    public Component Question { get; }

    /// <summary>Ends when the player has a name.</summary>
    public IEnumerator Ask()
    {
        Suggest();
        Question.Object.Active = true;
        while (Nickname.IsFirst) yield return null;
        Question.Object.Active = false;
    }

    private void Suggest() => field.Text = suggested = Nickname.Suggest();

    private async Task Take()
    {
        if (!takeButton.Usable) return;
        var refusal = Nickname.Check(field.Text) is { } key ? LocalizationService.Instance.GetTextByKey(key) : null;
        if (refusal is null)
        {
            fault.Text = "";
            takeButton.Usable = false;
            refusal = await Nickname.Change(field.Text);
            // If the game's own suggestion is taken, the game tries others by itself.
            for (var tries = 1; tries < MostSuggestions && refusal == Nickname.Taken && field.Text == suggested && !Question.IsDestroyed; tries++)
                refusal = await Nickname.Change(field.Text = suggested = Nickname.SuggestAgain(suggested));
            if (Question.IsDestroyed) return;
            takeButton.Usable = true;
        }
        if (refusal is not null) fault.Text = refusal;
    }
}
