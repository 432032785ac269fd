/*
 * Builds one row per cargo and keeps its count label and check mark, so that Show only rewrites
 * those two and leaves the rows alone. Make fixes the set of cargos; a later Show asks its list
 * about exactly these.
 */
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Match.Hud;
using Orvo.Game.Tasks.Deliveries;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Tasks.Panels;

/// <summary>What is still wanted while cargo is delivered.</summary>
internal sealed class CargoPanel : Component
{
    private readonly List<(Cargo Cargo, Label Count, Component Done)> rows = [];

    public static CargoPanel Make(IEnumerable<Cargo> cargos)
    {
        var made = Column(4, name: "Cargo").Width(330).Object.Add<CargoPanel>();
        foreach (var cargo in cargos)
        {
            var (count, done) = (Title("", Theme.Small), Sign(Icon.Check, Theme.Small, Theme.Good).Hidden());
            made.rows.Add((cargo, count, done));
            made.Holds(Row(12, (14, 4), name: "Wanted").On(HudLook.Glass, Theme.CardRadius).Holds(
                Text("", Theme.Small).Says(cargo.Name).With(static label => label.Overflow = Overflow.Dots).Width(120).Grow(), done, count));
        }
        return made;
    }

    public void Show(CargoList list)
    {
        foreach (var (cargo, count, done) in rows)
        {
            var delivered = list.CountOf(cargo);
            count.Text = $"{delivered}/{cargo.Target}";
            // With a target of 3, a count of 2 reads 2/3 without the mark. A count of 3 or more
            // shows it, and one that falls again hides it.
            done.Object.Active = delivered >= cargo.Target;
        }
    }
}
