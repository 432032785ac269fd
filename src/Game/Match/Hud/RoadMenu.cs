using Orvo.Engine.Input;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Widgets;
using Orvo.Game.Widgets.Sounds;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Match.Hud;

/// <summary>
/// Buttons that are needed only now and then, each with its name and its key. The menu closes when something else is pressed, and when the driver's
/// eyes are back on the road.
/// </summary>
public sealed class RoadMenu : Component, ITakesBack
{
    private const int Columns = 3;
    private const float TileWidth = 172, TileHeight = 128, SmallKey = 0.62f;

    private Button opener = null!;

    /// <param name="opener">Opens and closes it.</param>
    public static RoadMenu Make(Button opener, params ReadOnlySpan<Component?> tiles)
    {
        var made = Grid(Columns, TileWidth, TileHeight, 10, 14, "Road menu").OnPanel().Pin(Place.TopRight, -40, -120).QuietOnRoad(1).Hidden().Holds(tiles)
            .Object.Add<RoadMenu>();
        made.opener = opener;
        opener.Clicked.Bind(_ => made.Switch());
        return made;
    }

    /// <param name="text">The key of the text that names it.</param>
    /// <param name="key">The key that does the same without the menu.</param>
    public static Button Tile(string icon, string text, string name, Action? click = null, InputAction? key = null)
    {
        var tile = IconButton(icon, click, name).Size(TileWidth, TileHeight);
        var flow = tile.Object.Get<Flow>()!;
        (flow.Kind, flow.Spacing) = (FlowKind.Column, new Vector2(8));
        if (key is not null) tile.Object.Add<TileKey>(named => named.Key = key);
        return tile.Holds(
            Text(size: Theme.Small, align: Align.Middle).Says(text).Wrapped().Width(TileWidth - 20),
            key is null ? null : KeyCaps.AtHand(key).Pin(Place.TopRight, -6, -6).With(static cap => cap.Transform.LocalScale = new Vector3(SmallKey, SmallKey, 1)));
    }

    public void Switch()
    {
        Object.Active = !Object.Active;
        if (Object.Active) EyesOnRoad.LookAway();
    }

    /// <summary>
    /// Presses the tile whose key was struck, even if the menu is closed. Asked only while the player goes through the buttons by keys, as the car and the
    /// match don't hear the keys then.
    /// </summary>
    /// <returns>Whether a tile was pressed.</returns>
    public bool HearKeys()
    {
        foreach (var tile in Transform.Children)
        {
            if (tile.Object.Get<TileKey>() is not { Object.Active: true, WasPressed: true }) continue;
            tile.Object.Get<Button>()!.Click();
            ControlSounds.Play(Feel.Click);
            return true;
        }
        return false;
    }

    public bool TakeBack()
    {
        var wasOpen = Object.Active;
        Object.Active = false;
        return wasOpen;
    }

    protected override void OnFrame()
    {
        if (EyesOnRoad.Are || Devices.Touches is [{ Phase: TouchPhase.Began } touch, ..] && IsBeside(touch.Position)) Object.Active = false;
    }

    private bool IsBeside(Vector2 pixel) =>
        Pointers.Hit(pixel)?.Transform is not { } pressed || !pressed.IsBelow(Transform) && !pressed.IsBelow(opener.Transform);

    private sealed class TileKey : Component
    {
        public InputAction Key { get; set; } = null!;
        public bool WasPressed => UIObject.WasStruck(Key);
    }
}
