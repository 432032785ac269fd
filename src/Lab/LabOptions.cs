using Orvo.Contract;

namespace Orvo.Lab;

/// <summary>What the command line can ask of sheets and samples: "--scene CarSheet --car WREN --sheet cars.png".</summary>
public static class LabOptions
{
    public static readonly Option<string?> Sheet = new("sheet", "PLACE", null, "save pictures in this file or folder, and end");
    public static readonly Option<string?> Views = new("views", "LIST", null, "what to see. CarSheet: how many sides; MapSheet: x,y,z>x,y,z;... or road@metres;...; PeopleSheet: heading,height,distance,aim,lens;...");
    public static readonly Option<float> Zoom = new("zoom", "N", 1, "look closer");
    public static readonly Option<string?> Sky = new("sky", "NAME", null, "day, evening, dusk, night or studio");
    public static readonly Option<string?> Map = new("map", "NAME", null, "the map to look at");
    public static readonly Option<int?> Course = new("course", "N", null, "the course of a skills test");
    public static readonly Option<string?> Way = new("way", "PLACES", null, "draw a way through these places: place; place; ...");
    public static readonly Option<string> Place = new("place", "NAME", "", "PlacePortraits: the map, Garage or Roulette");
    public static readonly Option<int> View = new("view", "N", 0, "PlacePortraits: from which of the map's views");
    public static readonly Option<int?> News = new("news", "N", null, "PlacePortraits: the picture of this page of the news");

    public static readonly Option<bool> Studio = new("studio", "", false, "CarSheet: in the light of a studio");
    public static readonly Option<string> Parts = new("parts", "N", "0", "CarSheet: parts of this number, a kit (kit1), or random; PartCards, TuningSheet: only these kinds");
    public static readonly Option<int> Seed = new("seed", "N", 7, "CarSheet: the draw of random parts");
    public static readonly Option<string?> Picture = new("picture", "LIST", null, "CarSheet: a vinyl for each car");
    public static readonly Option<string?> Paint = new("paint", "LIST", null, "CarSheet: a kind of paint for each car");
    public static readonly Option<string?> Rim = new("rim", "LIST", null, "CarSheet: a rim for each car, by group and number: 2:3");
    public static readonly Option<float?> Detail = new("detail", "N", null, "CarSheet: from how far away details are still drawn, 1 as usual");
    public static readonly Option<bool> Low = new("low", "", false, "CarSheet: the simple body");
    public static readonly Option<bool> Merged = new("merged", "", false, "CarSheet: the body in one piece");
    public static readonly Option<bool> Open = new("open", "", false, "CarSheet: with open bonnets and raised headlamps");

    public static readonly Option<bool> Lamps = new("lamps", "", false, "CarCloseUps: with burning lamps");
    public static readonly Option<float> Speed = new("speed", "N", 127, "CabinViews: what the dashboard shows, km/h");
    public static readonly Option<bool> Cat = new("cat", "", false, "CabinViews: with the cat");
    public static readonly Option<string?> Spot = new("at", "ROAD@M", null, "ChaseSheet: where the car stands");
    public static readonly Option<float> Turn = new("turn", "N", 0, "ChaseSheet: turned by so many degrees");
    public static readonly Option<bool> Brakes = new("brakes", "", false, "ChaseSheet: with burning brake lamps");
    public static readonly Option<string> Moment = new("moment", "NAME", "crown", "PartyMoments: which one");
    public static readonly Option<bool> Anew = new("anew", "", false, "ShopPictures, WearPictures: also those that are there");

    public static readonly Option<string> Wear = new("wear", "LIST", "", "people: what they wear, several with semicolons between");
    public static readonly Option<string> Poses = new("poses", "LIST", "", "PeopleSheet: how they stand");
    public static readonly Option<SkinType?> Type = new("type", "NAME", null, "PeopleSheet, WearPictures: Male or Female alone");
    public static readonly Option<(int Width, int Height)> Tile = new("tile", "WxH", (480, 900), "PeopleSheet: the size of a picture",
        static text => text.Split('x') is [var width, var height] ? (int.Parse(width), int.Parse(height)) : throw new OptionException($"\"{text}\" is no size."));
    public static readonly Option<int?> Columns = new("columns", "N", null, "PeopleSheet: how many stand in a row");
    public static readonly Option<int> Roof = new("roof", "N", 0, "DriverViews: another roof, by its number");
    public static readonly Option<string> Groups = new("groups", "LIST", "", "WardrobeSheet, WearPictures: only these kinds of garments");
    public static readonly Option<string> Pose = new("pose", "NAME@N", "Locomotion@0.2", "WardrobeSheet: how they stand, a movement and its moment from 0 to 1");

    public static readonly Option<string?> Screen = new("screen", "NAME", null, "Widgets: open with this sample");
    public static readonly Option<string?> Screens = new("screens", "DIR", null, "Widgets: save a picture of every sample there, and end");
}
