using Orvo.Engine.Ui;
using Orvo.Game.Base;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage;

/// <summary>A card that leads to another screen. As long as nobody has built that screen, there is none.</summary>
public static class Door
{
    private const float Width = 148, Height = 128;

    public static Component? To(int screen, string sign, string name)
    {
        if (ScreenParts.Of(screen).Count == 0) return null;
        var card = CardButton(() => UiController.instance?.SwitchScreen(screen), name, gap: 6, padding: (8, 14)).Size(Width, Height).Holds(
            Sign(sign, Theme.Title - 6),
            Text(size: Theme.Small, color: Theme.Muted, align: Align.Middle).Says(GarageScreen.All[screen].Title).With(static text => text.Overflow = Overflow.Dots));
        card.Object.Get<Flow>()!.Along = Align.Middle;
        var back = card.Object.Get<Image>()!;
        (back.Color, back.Edge, back.Border) = (Theme.Panel, Theme.GlassEdge, 1.5f);
        return card;
    }
}
