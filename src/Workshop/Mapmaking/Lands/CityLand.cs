using Orvo.Game.Base;
using Orvo.Workshop.Mapmaking.Roads;

namespace Orvo.Workshop.Mapmaking.Lands;

/// <summary>Level ground between streets, with water, parks and yards where the design has them.</summary>
internal sealed class CityLand(MapDesign design, RoadField roads) : Land(design, roads)
{
    private static readonly Color Pavement = Color.Hex("#97928A"), Shaded = Color.Hex("#7C7770"), Lawn = Color.Hex("#64793C"), DryLawn = Color.Hex("#9D9856"),
        WetLawn = Color.Hex("#3B6B4C"), WetClover = Color.Hex("#5A8A55"),
        Meadow = Color.Hex("#66903C"), DryMeadow = Color.Hex("#AAA04E"), Clover = Color.Hex("#4F7C33"), Withered = Color.Hex("#7D7458"), Yard = Color.Hex("#6E6C6C"), Bank = Color.Hex("#8D8A80");
    private static readonly Color Gravel = Color.Hex("#A79A84"), Sand = Color.Hex("#D8BC84"), Washed = Color.Hex("#7D613E"), Golden = Color.Hex("#BE955C"), Ochre = Color.Hex("#A37644"), Promenade = Color.Hex("#C9B08C"),
        Snow = Color.Hex("#EEF3F8"),
        Clay = Color.Hex("#A85A30"), DryClay = Color.Hex("#C98A55"), Tarmac = Color.Hex("#2F323C"), Concrete = Color.Hex("#8E8C84");

    // Beyond the streets a bank falls to woods, and hills rise behind them; metres.
    private const float BankWidth = 6, HillsFrom = 40, HillsOver = 380, HillsHeight = 34;
    private const float WaterDepth = 4, Shallow = 0.3f;

    /// <summary>How many metres below zero the feet of mountains lie, so that those of islands are under water.</summary>
    private const float PeakFootDepth = 9;
    /// <summary>The height from which on mountains are drawn as such.</summary>
    private const float Foothills = 16;
    private static readonly Color Cliff = Color.Hex("#4C5EA6"), PaleCliff = Color.Hex("#7D90D0"), Woods = Color.Hex("#27503F"), Heath = Color.Hex("#4B7548"), Firn = Color.Hex("#C3D8FF");

    /// <summary>How many metres the green belt reaches into the city: from east and west, and from north and south.</summary>
    private const float BeltAcross = 105, BeltAlong = 175;

    /// <summary>On maps with mountains, green holds on to steeper slopes.</summary>
    public override float RockFrom(Vector3 place) => Design.Land.Peaks.Length > 0 ? 0.74f : base.RockFrom(place);

    /// <summary>Whether grass grows wherever no area has another use, also on steep banks.</summary>
    private bool IsMeadow => Design.Land.Number("meadow", 0) > 0;

    private bool HasRain => Design.Land.Number("rain", 0) > 0;

    /// <summary>Over how many metres the land slopes down into the sea; 0 on maps without a beach.</summary>
    private float Shore => Design.Land.Number("shore", 0);

    protected override float Wild(Vector2 place)
    {
        var height = Design.Land.Number("height", 0.2f) + PlaneNoise.Layers(place * 0.004f, 2, Seed) * Design.Land.Number("waves", 0.3f);
        height += Hill(place);
        // At the city's edge a steep bank, and beyond it woods and hills.
        var away = Math.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) - Design.Reach;
        height += Maths.Smooth(away / BankWidth) * Design.Land.Number("edge", 0)
            + Maths.Smooth((away - HillsFrom) / HillsOver) * HillsHeight * (1 + PlaneNoise.Layers(place * 0.004f, 3, Seed + 5));
        foreach (var area in Design.Land.Areas)
        {
            if (area.Kind != "water") continue;
            // The bed begins a little way out from the edge of the quay. Beyond the streets it begins before the water does, and falls gently.
            var inside = -Areas.Distance(area.Points, place);
            if (Shore > 0) height = Maths.LerpFree(height, area.Height - Shallow, Maths.Smooth((inside + Shore + Bay(place.X)) / Shore));
            height = Maths.LerpFree(height, area.Height - WaterDepth, Maths.Smooth((inside - (away > 0 ? -25 : 0.4f)) / (away > 0 ? 30 : 2.4f)));
        }
        return Math.Max(height, Peak(place));
    }

    /// <summary>The height of the mountains behind the town, and of islands; the highest counts where several overlap.</summary>
    private float Peak(Vector2 place)
    {
        var highest = float.MinValue;
        foreach (var peak in Design.Land.Peaks)
        {
            // A peak holds x, z, height and radius.
            var share = 1 - Vector2.Distance(place, new Vector2(peak[0], peak[1])) / peak[3];
            if (share <= 0) continue;
            var ridge = 1 - MathF.Abs(PlaneNoise.Layers(place * (2.6f / peak[3]), 2, Seed + (int)peak[0])) * 2.4f;
            highest = Math.Max(highest, peak[2] * share * (0.5f + 0.35f * share + 0.5f * ridge * Maths.Smooth(share * 3)) - PeakFootDepth);
        }
        return highest;
    }

    public override bool NeedsCorners(Vector2 place) => base.NeedsCorners(place) || ShoreAt(place) is not null;

    /// <summary>How the line between sand and sea swings to and fro; Water.glsl draws its foam along the same line.</summary>
    private static float Bay(float x) => 3 * MathF.Sin(x * 0.021f) + 1.6f * MathF.Sin(x * 0.057f + 1);

    /// <summary>How far a place lies from the deep end of a shore, 0 to 1; null where there is no shore.</summary>
    private float? ShoreAt(Vector2 place)
    {
        if (Shore <= 0) return null;
        foreach (var area in Design.Land.Areas)
            if (area.Kind == "water" && Areas.Distance(area.Points, place) / Shore is < 1.25f and var away) return Math.Clamp(away, 0, 1);
        return null;
    }

    protected override float Rise(float distance, Vector2 place) => Math.Max(0, distance - 2) * 0.3f;

    protected override float Fall(float distance, Vector2 place) => Math.Max(0, distance - 1) * 0.9f;

    public override GroundLook Look(Vector3 place, Vector3 normal, float roadDistance)
    {
        var flat = new Vector2(place.X, place.Z);
        if (Design.Land.Peaks.Length > 0 && place.Y > Foothills && Peak(flat) > Foothills - 8) return Summit(place, normal);
        if (normal.Y < RockFrom(place) && !IsGreen(flat, roadDistance)) return new GroundLook("Paving", "Concrete", Bank);
        if (ShoreAt(flat) is not null) return Beach();
        switch (UseAt(flat))
        {
            case "park" or "green": return Grass();
            case "promenade" or "plaza" when IsMeadow: return new GroundLook("Paving", "Concrete", Promenade);
            // Slabs show how large an empty yard is; in the rain its puddles do, so it is asphalt there.
            case "yard" or "terrace": return new GroundLook(HasRain ? "Road" : "Apron", "Asphalt", Yard);
            case "apron": return new GroundLook("Apron", "Asphalt", Concrete);
            case "tarmac": return new GroundLook("Apron", "Asphalt", Tarmac);
            case "clay": return new GroundLook("Sand", "Asphalt", Color.Lerp(Clay, DryClay, 0.5f + PlaneNoise.Layers(flat * 0.05f, 2, Seed + 4)));
            // Wet sand that was trodden firm enough to race on.
            case "beach": return Beach();
            case "puddle": return new GroundLook("Puddle", "WetAsphalt", Color.White);
            case "gravel": return new GroundLook("Gravel", "Gravel", Gravel);
            case "sand": return new GroundLook("Sand", "Sand", Sand);
            case "snow": return new GroundLook("Snow", "Snow", Snow);
        }
        return IsGreen(flat, roadDistance) ? Grass()
            : new GroundLook("Paving", "Concrete", Color.Lerp(Pavement, Shaded, 0.5f + PlaneNoise.Layers(flat * 0.03f, 2, Seed + 3)));

        // Dark where waves have just been, and pale further up.
        GroundLook Beach()
        {
            var color = Color.Lerp(Ochre, Golden, 0.62f + 1.5f * PlaneNoise.Layers(flat * 0.06f, 3, Seed + 4));
            var dry = ShoreAt(flat) is { } away ? Maths.Smooth((away - 0.35f + 0.1f * PlaneNoise.At(flat * 0.09f, Seed + 5)) / 0.4f) : 1;
            return new GroundLook("Shore", "Asphalt", Color.Lerp(Washed, color, dry));
        }

        // Meadows are of many colours, the lawns of a city of two.
        GroundLook Grass() => new(roadDistance < Design.Land.Number("mown", 0) ? "Lawn" : "Grass", "Grass", IsMeadow
            ? Color.Lerp(Color.Lerp(Color.Lerp(Meadow, DryMeadow, 0.4f + 1.6f * PlaneNoise.Layers(flat * 0.02f, 2, Seed + 8)), Clover, Clumps(flat)), Withered, Design.Land.Number("withered", 0))
            : Color.Lerp(HasRain ? WetLawn : Lawn, HasRain ? WetClover : DryLawn, 0.42f + 1.5f * PlaneNoise.Layers(flat * 0.026f, 3, Seed + 8)));
    }

    /// <summary>Woods and heath below, rock where it is steep, and snow from the snow line on, if there is one.</summary>
    private GroundLook Summit(Vector3 place, Vector3 normal)
    {
        var flat = new Vector2(place.X, place.Z);
        var patches = PlaneNoise.Layers(flat * 0.011f, 3, Seed + 31);
        var white = Maths.Smooth((place.Y + patches * 60 - Design.Land.Number("snow line", float.MaxValue)) / 16);
        var (rock, green) = (Color.Lerp(Cliff, PaleCliff, 0.5f + patches), Color.Lerp(Woods, Heath, 0.4f + patches * 1.6f));
        var bare = Maths.LerpFree(0.6f, 0.46f, white);
        var cover = Maths.Smooth((normal.Y - bare) / (RockFrom(place) - 0.02f - bare));
        return new GroundLook("Massif", normal.Y < RockFrom(place) ? "Concrete" : "Grass",
            Color.Lerp(rock, Color.Lerp(green, Firn, white), cover).WithAlpha(cover));
    }

    /// <summary>
    /// Whether grass grows where no area says otherwise: all over a meadow; in a city on the belt around it, on its hill, in gardens, and in courtyards
    /// far from the streets, but not between warehouses or the houses of the night city.
    /// </summary>
    private bool IsGreen(Vector2 place, float roadDistance)
    {
        const float Courtyard = 27;
        if (IsMeadow) return true;
        var belt = Design.Land.Number("belt", 1);
        var (x, z) = (place.X / (Design.Reach - BeltAcross * belt), place.Y / (Design.Reach - BeltAlong * belt));
        if (x * x * x * x + z * z * z * z > 1 || Hill(place) > 1) return true;
        if (UseAt(place) is not null) return false;
        var houses = Design.Districts.FirstOrDefault(district => district.Points.Length == 0 || Areas.Distance(district.Points, place) < 0)?.Houses ?? [];
        return houses.Contains("home") || (roadDistance > Courtyard && !houses.Any(static house => house is "warehouse" or "neon" or "tiled"));
    }

    private float Hill(Vector2 place)
    {
        var away = Vector2.Distance(place, new Vector2(Design.Land.Number("hill x", 0), Design.Land.Number("hill z", 0))) / Design.Land.Number("hill radius", 1);
        return Design.Land.Number("hill height", 0) * Maths.Smooth((1 - away) * 1.15f);
    }
}
