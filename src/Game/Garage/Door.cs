using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

/// <summary>Cards that lead on. As long as nobody has built a screen, there is none to it.</summary>
public static class Door
{
    private const float Width = 148, Height = 128;

    public static Component? To(int screen, string sign, string name) =>
        ScreenParts.Of(screen).Count == 0 ? null : Card(() => UiController.instance?.SwitchScreen(screen), sign, GarageScreen.All[screen].Title, name);

    /// <param name="title">The key of what is written below the sign.</param>
    public static Component Card(Action open, string sign, string title, string name)
    {
        var card = CardButton(open, name, gap: 6, padding: (6, 10)).Size(Width, Height).Holds(
            Sign(sign, Theme.Title - 6),
            Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Says(title).Wrapped());
        card.Object.Get<Flow>()!.Along = Align.Middle;
        var back = card.Object.Get<Image>()!;
        (back.Color, back.Edge, back.Border) = (Theme.Panel, Theme.GlassEdge, 1.5f);
        return card;
    }
}
