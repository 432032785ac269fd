using SkiaSharp;

namespace Orvo.Workshop.Mapmaking.Surfaces;

internal static partial class MapMaterials
{
    private static readonly Color NightLight = Color.Hex("#FFB0C8");
    private static readonly OnDemand<Texture> Neon = new(NeonSigns.Paint), Pools = new(() => Draw(256, Hollows));

    /// <summary>Materials that only a few maps need. Each is painted when such a map is shown, and freed when nothing uses it any more.</summary>
    private static readonly Dictionary<string, OnDemand<Material>> Rare = new()
    {
        ["Neon"] = new(static () => new Material("Neon") { Name = "Neon" }.Set("_MainTex", Neon.Value)),
        ["Neon below"] = new(static () => Below("Neon below", Neon.Value, 1.5f)),
        ["Night floors"] = new(StreetFloors.MakeNight),
        ["Night floors below"] = new(static () => Below("Night floors below", Find("Night floors").GetTexture("_EmissionMap")!, 0.9f)),
        ["Neon on deck"] = new(static () => Below("Neon on deck", Neon.Value, 1.5f).Set("_Street", DeckWidth)),
        ["Apron"] = new(static () => Grained("Apron", Draw(512, Apron), 0.4f)),
        ["Plates"] = new(static () => Grained("Plates", Draw(512, Plates), 0.3f)),
        // As light as "Toy" by day; after dark it shines from within.
        ["Toy light"] = new(static () => new Material("Lamp") { Name = "Toy light" }.Set("_Color", Color.White * 1.26f).Set("_Smoothness", 0.28f)
            .Set("_EmissionColor", Color.Hex("#FFE6C0")).Set("_ByNight", 0.3f)),
        // Cloth with a flame behind it: its stripes keep their colours in the last sun.
        ["Balloon"] = new(static () => new Material("Lamp") { Name = "Balloon" }.Set("_Color", Color.White * 0.78f).Set("_Smoothness", 0.2f)
            .Set("_EmissionColor", Color.Hex("#FFE6C0")).Set("_ByNight", 0.14f)),
        ["Light lines"] = new(static () => new Material("Lamp") { Name = "Light lines" }.Set("_Color", Color.White).Set("_EmissionColor", Color.White)
            .Set("_ByNight", 0.8f)),
        ["Tiles"] = new(static () => InNeon(TileWall(), "Scenery/Neon")),
        ["Wet Road"] = new(static () => Wet(Find("Road").Copy())),
        ["Wet Paving"] = new(static () => Wet(Find("Paving").Copy())),
        ["Hosed Road"] = new(static () => Hosed(Find("Road").Copy())),
        ["Hosed Apron"] = new(static () => Hosed(Find("Apron").Copy())),
        ["Posters below"] = new(static () => Below("Posters below", Posters.Material.GetTexture("_MainTex")!, 2.2f).Set("_Street", HallWidth)),
    };

    /// <summary>Something made on demand, and freed when nothing else holds it any more.</summary>
    private sealed class OnDemand<T>(Func<T> make) where T : class
    {
        private readonly WeakReference<T?> made = new(null);

        public T Value
        {
            get
            {
                lock (made)
                {
                    if (made.TryGetTarget(out var known)) return known;
                    var value = make();
                    made.SetTarget(value);
                    return value;
                }
            }
        }
    }

    /// <summary>Metres from a wall beside a raised road to the far side of its deck, where the reflections of its signs end.</summary>
    private const float DeckWidth = 16;

    /// <summary>Wider than any stadium, so that the walls are mirrored on all of its floor.</summary>
    public const float HallWidth = 400;

    /// <summary>Turns a dry surface into one that was hosed down and reflects the lamps of a stadium.</summary>
    private static Material Hosed(Material material)
    {
        material.ChangeShader("Scenery/Hosed");
        return material.Set("_PoolTex", Pools.Value);
    }

    /// <summary>Turns a dry surface into one after rain.</summary>
    private static Material Wet(Material material) => InNeon(material, "Scenery/Wet").Set("_PoolTex", Pools.Value);

    private static Material InNeon(Material material, string shader)
    {
        material.ChangeShader(shader);
        return material.Set("_LampColor", NightLight);
    }

    /// <summary>The reflections of lit things in puddles.</summary>
    public static Material Below(string name, Texture picture, float glow) =>
        new Material("Neon/Mirrored") { Name = name }.Set("_MainTex", picture).Set("_PoolTex", Pools.Value).Set("_Glow", glow)
            .Set("_ByDay", 0.06f);

    /// <summary>A map of the puddles: the lighter, the deeper. Between them the road has dried.</summary>
    private static void Hollows(SKCanvas canvas)
    {
        canvas.Clear(new SKColor(34, 34, 34));
        var random = new Random(12);
        using var paint = new SKPaint { IsAntialias = true }.Use(SKImageFilter.CreateBlur(2.2f, 2.2f));
        for (var puddle = 0; puddle < 26; puddle++)
        {
            var (x, y) = (random.Next(256), random.Next(256));
            for (var part = 0; part < 6; part++)
            {
                var (wide, high) = (random.Next(5, 17), random.Next(4, 13));
                paint.Color = SKColors.White.WithAlpha((byte)random.Next(90, 190));
                foreach (var right in (ReadOnlySpan<int>)[-256, 0, 256])
                    foreach (var down in (ReadOnlySpan<int>)[-256, 0, 256]) canvas.DrawOval(x + right, y + down, wide, high, paint);
                (x, y) = (x + random.Next(-15, 16), y + random.Next(-11, 12));
            }
        }
    }

    /// <summary>Small tiles, balconies with laundry, and air conditioners.</summary>
    private static Material TileWall() => Facade("Tiles", canvas =>
    {
        Speckle(canvas, "#EDEDF0", 5000, 14, 5);
        using var joint = new SKPaint { Color = SKColors.Black.WithAlpha(20) };
        for (var i = 0; i < 64; i++)
        {
            canvas.DrawRect(0, i * 8, 512, 1, joint);
            canvas.DrawRect(i * 8, 0, 1, 512, joint);
        }
    }, (canvas, number, hour) =>
    {
        var isWide = number % 4 != 3;
        Panes(canvas, number, hour, isWide ? SKRect.Create(16, 16, 96, 62) : SKRect.Create(44, 24, 40, 56), "#B9BEC6", isWide ? 3 : 1);
        if (hour != Hour.Day)
        {
            if (number * 7 % 5 == 1) Bar(canvas, 16, 16, 96, 62, "#FF5AB4", 120);
            if (number * 7 % 5 == 3) Bar(canvas, 16, 16, 96, 62, "#38C8FF", 120);
            return;
        }
        // The balcony's edge and its shadow.
        Bar(canvas, 0, 84, Bay, 26, isWide ? "#D6D9DE" : "#A7ACB4");
        Bar(canvas, 0, 110, Bay, 12, "#000000", 80);
        for (var bar = 0; bar < 16; bar++) Bar(canvas, bar * 8, 84, 2, 26, "#000000", 34);
        if (number % 3 == 0) Bar(canvas, 88, 88, 30, 20, "#F3F5F7");
        if (number % 3 == 0) Bar(canvas, 94, 91, 14, 14, "#8E959B");
        string[] clothes = ["#F2F2F2", "#5A8CC8", "#E0708C", "#F0C860"];
        if (number % 5 == 1)
            for (var cloth = 0; cloth < 4; cloth++) Bar(canvas, 12 + cloth * 18, 60, 13, 24, clothes[(number + cloth) % 4]);
    }, share: 0.55f, glow: "#FFE0E8");
}
