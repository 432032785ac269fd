using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// How the others in a room see a player's car: he tells its look under short names, and they dress their copy by it.
public sealed partial record CarLook
{
    private const int LongestPlate = 8;

    /// <summary>
    /// The look that another player has sent. Values that are missing, broken or impossible are replaced by the stock ones, so that nobody can harm the
    /// others in the room. These checks are made here, and nowhere else.
    /// </summary>
    /// <param name="model">The car's model, where it is known already.</param>
    public static CarLook Of(PropertyTable told, string? model = null)
    {
        model ??= told.Get("carId", "");
        var stock = Stock(CarSpawner.ReadCarConfig(model) is null ? CarList.All[0].Id : model);
        var config = stock.Config;
        var parts = CarSpawner.Validate(config, told.Get<int[]>("selectedTuningIndices"));
        return stock with
        {
            Parts = CarSpawner.AllowsAccessory(config, parts) ? parts : parts.With(FittedParts.AccessoryPlace, 0),
            AccessoryPicture = Math.Max(0, told.Get<int>("acsryTexture")),
            Paint = new Coat(ColorOf("bodyC", stock.Paint.Color), KindOf("bodyPaintType", PaintKinds, stock.Paint.Kind)),
            Texture = new Decal(PictureOf("texture"), ColorOf("textureC", stock.Texture.Color)),
            FirstVinyl = new Decal(PictureOf("v1"), ColorOf("v1C", stock.FirstVinyl.Color), told.Get("VinylOneIsPaint", true)),
            SecondVinyl = new Decal(PictureOf("v2"), ColorOf("v2C", stock.SecondVinyl.Color), told.Get("VinylTwoIsPaint", true)),
            Glass = new Coat(ColorOf("winC", stock.Glass.Color), KindOf("tint", GlassKinds, stock.Glass.Kind)),
            Neon = new Coat(ColorOf("neonC", stock.Neon.Color), KindOf("neonT", LightKinds, 0)),
            Smoke = new Coat(ColorOf("cloudC", stock.Smoke.Color), KindOf("cloudT", SmokeKinds, 0)),
            Front = AxleOf("f", stock.Front),
            Rear = AxleOf("r", stock.Rear),
            Castor = told.TryGet<float>("castor", out var castor) && config.castorAngles.IsInRange(castor) ? castor : stock.Castor,
            Stiffness = ShareOf("ss", stock.Stiffness),
            // BIASED, the last in the list, is no choice of players.
            Drive = (WheelType)KindOf("WheelType", (int)WheelType.BIASED, (int)stock.Drive),
            Plate = PlateOf(told.Get("plate", "")),
        };

        AxleWheels AxleOf(string end, AxleWheels usual)
        {
            var (rim, label) = (new Rim(told.Get<int>(end + "rg"), told.Get<int>(end + "r")), told.Get<int>(end + "wl"));
            return new AxleWheels
            {
                Rim = TuningIds.IsKnown(TunningType.discs, rim.Group, rim.Id) ? rim : usual.Rim,
                Paint = new Coat(ColorOf($"r{end}c", usual.Paint.Color), KindOf($"r{end}pt", PaintKinds, usual.Paint.Kind)),
                Tyres = KindOf(end + "t", TyreKinds, usual.Tyres),
                Label = TuningIds.IsKnown(TunningType.labels, 0, label) ? label : usual.Label,
                LabelColor = ColorOf(end + "wlc", usual.LabelColor),
                Radius = KindOf(end + "rr", RimSteps, usual.Radius),
                Height = ShareOf(end + "wh", usual.Height),
                Width = ShareOf(end + "ww", usual.Width),
                Stance = new Stance(
                    ShareOf(end + "do", usual.Stance.Offset), ShareOf(end + "sd", usual.Stance.Height), ShareOf(end + "sc", usual.Stance.Camber)),
            };
        }

        Color ColorOf(string key, Color usual) =>
            told.TryGet<Vector3>(key, out var rgb) && Vector3.Clamp(rgb, Vector3.Zero, Vector3.One) == rgb ? new Color(rgb.X, rgb.Y, rgb.Z) : usual;

        float ShareOf(string key, float usual) => told.TryGet<float>(key, out var share) && share is >= 0 and <= 1 ? share : usual;

        int KindOf(string key, int count, int usual) => Known(told.TryGet<int>(key, out var kind) ? kind : null, count, usual);

        string PictureOf(string key) => told.Get(key, "") is { } path && TuningIds.IsPicture(path) ? path : "";
    }

    /// <summary>The plate without letters that no plate has; empty if it is rude.</summary>
    private static string PlateOf(string told)
    {
        var plate = new string([.. told.Where(static letter => char.IsAsciiLetterOrDigit(letter) || letter == ' ').Take(LongestPlate)]);
        return plate.Length > 0 && ObsceneWordsFilter.GetBoolFiltered(plate.ToLowerInvariant()) ? plate : "";
    }

    /// <summary>Everything that others read of a look, and what their lists of players show of the car.</summary>
    public PropertyTable ToProperties()
    {
        var told = new PropertyTable
        {
            ["carId"] = Model,
            ["bodyC"] = Vector(Paint.Color),
            ["bodyPaintType"] = Paint.Kind,
            ["texture"] = Texture.Picture,
            ["textureC"] = Vector(Texture.Color),
            ["v1"] = FirstVinyl.Picture,
            ["v1C"] = Vector(FirstVinyl.Color),
            ["VinylOneIsPaint"] = FirstVinyl.IsPaint,
            ["v2"] = SecondVinyl.Picture,
            ["v2C"] = Vector(SecondVinyl.Color),
            ["VinylTwoIsPaint"] = SecondVinyl.IsPaint,
            ["winC"] = Vector(Glass.Color),
            ["tint"] = Glass.Kind,
            ["neonC"] = Vector(Neon.Color),
            ["neonT"] = Neon.Kind,
            ["cloudC"] = Vector(Smoke.Color),
            ["cloudT"] = Smoke.Kind,
            ["castor"] = Castor,
            ["ss"] = Stiffness,
            ["plate"] = Plate,
            ["selectedTuningIndices"] = Parts.ToArray(),
            // The side skirts, once more under a name of their own.
            ["bodySide"] = Parts[6],
            ["acsryTexture"] = AccessoryPicture,
            ["WheelType"] = (int)Drive,
            // Nobody chooses these any more. They are sent for programs that still read them.
            ["rimC"] = Vector3.One,
            ["discsPaintType"] = 0,
        };
        TellOf("f", Front);
        TellOf("r", Rear);
        return told;

        void TellOf(string end, AxleWheels axle)
        {
            (told[end + "rg"], told[end + "r"]) = (axle.Rim.Group, axle.Rim.Id);
            (told[$"r{end}c"], told[$"r{end}pt"]) = (Vector(axle.Paint.Color), axle.Paint.Kind);
            (told[end + "t"], told[end + "wl"], told[end + "wlc"]) = (axle.Tyres, axle.Label, Vector(axle.LabelColor));
            (told[end + "rr"], told[end + "wh"], told[end + "ww"]) = (axle.Radius, axle.Height, axle.Width);
            (told[end + "do"], told[end + "sd"], told[end + "sc"]) = (axle.Stance.Offset, axle.Stance.Height, axle.Stance.Camber);
        }

        static Vector3 Vector(Color color) => new(color.R, color.G, color.B);
    }
}
