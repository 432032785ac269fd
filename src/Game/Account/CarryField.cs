using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Online.Backend;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Account;

/// <summary>A field for the code that the player's other computer shows, to open his garage here too.</summary>
public sealed class CarryField : Component
{
    private TextInput code = null!;
    private Label fault = null!;
    private Action taken = null!;

    /// <param name="text">The key of the text over the field.</param>
    /// <param name="taken">Called once the account of the code is this computer's game account.</param>
    public static CarryField Make(string text, Action taken)
    {
        var made = Column(12, name: "Carry").Object.Add<CarryField>();
        made.taken = taken;
        return made.Holds(
            Text(size: Theme.Small, color: Theme.Muted).Wrapped().Says(text),
            made.fault = Text(size: Theme.Small, color: Theme.Bad, name: "carryFault").Wrapped().Hidden(),
            Row(12).Holds(
                made.code = TextInput("XXXX-XXXX-XXXX", submitted: _ => made.Take().ByItself(), maxLength: 20, name: "carryCode").Grow().With(static field => field.IsLatin = true),
                Button("", made.Take, "takeCarryCode").Says("enter")));
    }

    protected override void OnEnabled()
    {
        code.SetSilently("");
        fault.Object.Active = false;
    }

    private async Task Take()
    {
        if (!code.Usable || code.Text.Length == 0 || PlayfabController.instance is not { } client) return;
        fault.Object.Active = false;
        code.Usable = false;
        try
        {
            await client.TakeGameAccount(code.Text);
            if (!IsDestroyed) taken();
        }
        catch (BackendException problem)
        {
            if (!IsDestroyed) (fault.Text, fault.Object.Active) = (Deal.Explain(problem.Error), true);
        }
        finally
        {
            if (!IsDestroyed) code.Usable = true;
        }
    }
}
