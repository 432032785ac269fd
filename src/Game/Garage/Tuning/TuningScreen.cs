/*
 * Two screens that lay cards along the lower edge and float markers over the car for some of the
 * places the cards lead to. TuningScreen has a fixed set of cards and markers. BodyTuningScreen
 * makes both from one table and hides those for which the current car has nothing to exchange.
 * Each builds its layout in OnWake and registers with OnCurrentCarChanged to refresh what depends
 * on the car.
 */
using Orvo.Contract;
using Orvo.Engine.Ui;
using Orvo.Game.Base;
using Orvo.Game.Data;
using Orvo.Game.Garage.Cars;
using Orvo.Game.Widgets;
using static Orvo.Engine.Ui.Kit;

namespace Orvo.Game.Garage.Tuning;

/// <summary>What can be done to the car.</summary>
[OnScreens(ScreenId.Tuning)]
public sealed class TuningScreen : Component
{
    /// <summary>
    /// The signs repeat those on the wheels and glass cards in OnWake, so a change to one needs the
    /// same change to the other.
    /// </summary>
    private static readonly (TunningType, string)[] Marked = [(TunningType.discs, Icon.Turn), (TunningType.gls, Icon.Show)];

    private TuningMarkers markers = null!;

    protected override void OnWake()
    {
        this.Holds(markers = New<TuningMarkers>("Markers").Fill(), Shelf("Tuning").Holds(
            Door.To(ScreenId.BodyTuning, Icon.CarSide, "body"),
            Door.Card(() => UiController.instance?.ShowTuningGroups(TunningType.paint), Icon.Brush, "screenPaint", "paint"),
            Door.Card(() => UiController.instance?.ShowTuningGroups(TunningType.tex), Icon.Layers, "tuningArt", "art"),
            Door.Card(() => UiController.instance?.ShowTuningGroups(TunningType.gls), Icon.Show, "tuning_gls", "glass"),
            Door.Card(() => UiController.instance?.ShowTuningGroups(TunningType.nn), Icon.Bolt, "screenNeon", "neon"),
            Door.To(ScreenId.WheelsWorkshop, Icon.Turn, "wheels"),
            Door.To(ScreenId.WheelAlignment, Icon.Move, "alignment"),
            Door.To(ScreenId.DriveType, Icon.Settings, "drive type"),
            Door.To(ScreenId.Service, Icon.Tools, "service"),
            Door.To(ScreenId.Plate, Icon.Tag, "plate")));
        // The markers hold on to the car they were made for, so they are made anew for another car
        // although the marked kinds stay the same.
        CarManager.instance?.OnCurrentCarChanged.RefreshWhileShown(this, () => markers.UpdateTuningFollowPoints(Marked));
    }

    /// <summary>Cards along the lower edge, in as many rows as they need.</summary>
    internal static Flow Shelf(string name) =>
        Wrap(12, name: name).Pin(Place.BottomLeft).With(static shelf => (shelf.Evens, shelf.RectOf().AnchorMax) = (true, Place.BottomRight));
}

/// <summary>The parts of the body that can be exchanged.</summary>
[OnScreens(ScreenId.BodyTuning)]
public sealed class BodyTuningScreen : Component
{
    /// <summary>
    /// Each entry gives both a card and its marker, with the same sign. A kind must appear once: a
    /// second entry would replace the first card in doors.
    /// </summary>
    private static readonly (TunningType Kind, string Sign)[] Kinds =
    [
        (TunningType.bKit, Icon.Star), (TunningType.bFront, Icon.Car), (TunningType.bBack, Icon.Car), (TunningType.bHood, Icon.Up),
        (TunningType.roof, Icon.Home), (TunningType.bSide, Icon.Minus), (TunningType.splr, Icon.TipUp), (TunningType.fWing, Icon.Part),
        (TunningType.rWing, Icon.Part), (TunningType.hLights, Icon.Torch), (TunningType.rLights, Icon.Lamp), (TunningType.mirrors, Icon.Mirror),
        (TunningType.acsry, Icon.Luggage),
    ];

    private readonly Dictionary<TunningType, Component> doors = [];
    private TuningMarkers markers = null!;

    /// <summary>
    /// For a kind with a place on the car, the part at index 0 is stock and always listed. A count
    /// of 1 thus means there is no alternative, and 2 is the least that shows the card. Without a
    /// car, all cards are hidden.
    /// </summary>
    private void ShowDoors()
    {
        // Some cars have nothing to exchange at a place.
        foreach (var (kind, door) in doors)
            door.Object.Active = CarManager.instance?.currentCarId is { } car && ShopParts.OfCar(kind, car).Count > 1;
        // Has to follow the loop, since it picks the kinds whose cards have just been left active.
        markers.UpdateTuningFollowPoints(Kinds.Where(kind => doors[kind.Kind].Object.Active));
    }

    protected override void OnWake()
    {
        // Filled before the layout and the refresh are set up: the shelf takes its cards from
        // doors, and ShowDoors would throw on a kind that is missing there.
        foreach (var (kind, sign) in Kinds)
            doors[kind] = Door.Card(() => UiController.instance?.ShowTuningGroupsWithCheck(kind), sign, "tuning_" + kind, kind.ToString());
        this.Holds(markers = New<TuningMarkers>("Markers").Fill(), TuningScreen.Shelf("Body").Holds([.. doors.Values]));
        CarManager.instance?.OnCurrentCarChanged.RefreshWhileShown(this, ShowDoors);
    }
}
