/*
 * Builds a page of icons from the fields of Icon and the names in two icon sheets, read at run
 * time, so a new entry appears without a change here.
 */
using System.Reflection;
using Orvo.Engine.Ui;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Lab;

public static partial class WidgetPages
{
    /// <summary>Every sign by its name, and every inline icon by what texts call it.</summary>
    [Sample("Widgets.Icons")]
    private static Component Icons()
    {
        // Constants count as static fields too. Each value is cast to string below, so a public
        // static field of another type would throw.
        var signs = typeof(Icon).GetFields(BindingFlags.Public | BindingFlags.Static);
        return PageOf("Icons",
            Section("Signs",
                Grid(11, gap: 6).Holds([.. signs.Select(sign => Column(0, across: Align.Middle).Holds(
                    Sign((string)sign.GetValue(null)!), Text(sign.Name, 16, Theme.Muted)))])).Share(2),
            Column(24).Share().Holds(
                Inline("In texts", "icons/standard.json"),
                Inline("In texts of clans", "icons/clan.json")));

        static Component Inline(string title, string path)
        {
            // Each text is handed this sheet as well, because its tag carries only a name.
            var sheet = IconSheet.Read(path);
            return Section(title, Wrap(14).Holds([.. sheet.Names.Select(name =>
                Text($"<sprite={name}> <size=20>{name}</size>").With(text => text.Icons = sheet))]));
        }
    }
}
