using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Data;

namespace Orvo.Game.Car.Looks;

// From a car's stored tuning, and back. A player's car names the instances of parts that he owns, and a pack names the items themselves.
public sealed partial record CarLook
{
    private const string PackPlate = "Orvo";

    /// <summary>The makers try out parts by their names, without owning them. A player who tries on parts in his garage is no such test.</summary>
    private static bool IsTest => Current<IShowRoom>.It is { testMode: true };

    /// <summary>A car of the player's, as he drives it. One whose tuning is not known yet is as it left the works.</summary>
    public static CarLook Own(CarInfo car) =>
        CarPark.Now.Tuning.TryGetValue(car.carId, out var tuned) ? Read(car.carName, tuned, car.carId) : Stock(car.carName);

    /// <param name="car">Its instance id.</param>
    public static CarLook Own(string car) => Own(CarPark.Now.Cars[car]);

    /// <summary>A car as it comes in its pack.</summary>
    public static CarLook Of(CarPackData pack) => OfPack(pack.GetCarId(), pack.tuning) with { Plate = PackPlate };

    public static CarLook OfPack(string model, CarInstanceTuning? tuning) => Read(model, tuning ?? new CarInstanceTuning(), own: null);

    /// <summary>The same with another part in one place of the body.</summary>
    /// <param name="car">The id of the player's car, for which he may have picked a picture for the accessory.</param>
    public CarLook With(TunningType kind, int part, string car = "") => this with
    {
        Parts = Parts.With(PartPlace.Of(kind)!.Point, part),
        AccessoryPicture = kind == TunningType.acsry ? PictureOf(car, part) : AccessoryPicture,
    };

    /// <summary>
    /// The tuning that the server stores for a player's car with this look. It does not say how the wheels stand: <see cref="WheelFitment"/> keeps that on
    /// the player's computer.
    /// </summary>
    public CarInstanceTuning ToTuning()
    {
        var tuning = new CarInstanceTuning
        {
            plate = Plate,
            paint = new Paint { type = Paint.Kind, color = Paint.Color.ToHex() },
            glass = new Glass { alpha = Glass.Kind, color = Glass.Color.ToHex() },
            neon = new Neon { type = Neon.Kind, color = Neon.Color.ToHex() },
            cloud = new Cloud { type = Smoke.Kind, color = Smoke.Color.ToHex() },
            texture = Layer(Texture),
            vinyl1 = Layer(FirstVinyl),
            vinyl2 = Layer(SecondVinyl),
            vinylOneIsPaint = FirstVinyl.IsPaint,
            vinylTwoIsPaint = SecondVinyl.IsPaint,
            discs = new Disks { front = Rims(Front), rear = Rims(Rear) },
            tires = new Tires { front = Tyres(Front), rear = Tyres(Rear) },
            WheelType = Drive,
        };
        foreach (var place in PartPlace.All)
            if (Parts[place.Point] is > 0 and var part) place.Write(tuning, Instance($"{Model}_{place.Type}_0_{part}"));
        return tuning;

        static Colorable Layer(Decal decal) => new() { id = Instance(TuningIds.ItemOf(decal.Picture)), color = decal.Color.ToHex() };

        static Paintable Rims(AxleWheels axle) => new()
        {
            id = axle.Rim == default ? null : Instance(TuningIds.ItemOf(TunningType.discs, axle.Rim.Group, axle.Rim.Id)),
            paint = new Paint { type = axle.Paint.Kind, color = axle.Paint.Color.ToHex() },
        };

        TireInfo Tyres(AxleWheels axle) => new()
        {
            id = axle.Tyres == Config.stockTires ? null : Instance(TuningIds.ItemOf(TunningType.tires, 0, axle.Tyres)),
            height = axle.Height,
            width = axle.Width,
            radius = axle.Radius,
            isChosen = true,
            label = new Colorable
            {
                id = axle.Label == 0 ? null : Instance(TuningIds.ItemOf(TunningType.labels, 0, axle.Label)),
                color = axle.LabelColor.ToHex(),
            },
        };

        static string? Instance(string? item) => item is null ? null : Inventory.Now.Parts.GetValueOrDefault(item) ?? (IsTest ? item : null);
    }

    /// <param name="own">The id of the player's car that has this tuning. Null for the tuning of a pack, which also says how the wheels stand.</param>
    private static CarLook Read(string model, CarInstanceTuning from, string? own)
    {
        var stock = Stock(model);
        var config = stock.Config;
        var rims = from.discs is { front: not null, rear: not null } ? from.discs : new Disks();
        var tyres = from.tires ?? new Tires();
        var isFitted = WheelFitment.IsChosen(from);
        var parts = CarSpawner.Validate(config, [.. PartPlace.All.Select(place => NumberOf(place.Read(from)))]);
        return new CarLook(model)
        {
            Parts = parts,
            AccessoryPicture = own is null ? 0 : PictureOf(own, parts.Accessory),
            Paint = new Coat(ColorOf(from.paint?.color) is { A: > 0 } paint ? paint : stock.Paint.Color, Known(from.paint?.type, PaintKinds)),
            Texture = new Decal(PathOf(TunningType.tex, from.texture?.id), ColorOf(from.texture?.color)),
            FirstVinyl = new Decal(PathOf(TunningType.vnl, from.vinyl1?.id), ColorOf(from.vinyl1?.color), from.vinylOneIsPaint),
            SecondVinyl = new Decal(PathOf(TunningType.vnl, from.vinyl2?.id), ColorOf(from.vinyl2?.color), from.vinylTwoIsPaint),
            Glass = from.glass?.color is null ? stock.Glass : new Coat(ColorOf(from.glass.color), Known(from.glass.alpha, GlassKinds)),
            Neon = new Coat(ColorOf(from.neon?.color), Known(from.neon?.type, LightKinds)),
            Smoke = new Coat(ColorOf(from.cloud?.color) is { A: > 0 } smoke ? smoke : stock.Smoke.Color, Known(from.cloud?.type, SmokeKinds)),
            Front = Axle(rims.front, tyres.front, own is not null
                ? KeptStance(WheelFitment.FrontOffset, WheelFitment.FrontHeight, WheelFitment.FrontCamber, stock.Front.Stance)
                : isFitted ? new Stance(from.frontWheelsOffset, from.frontWheelsDist, from.frontWheelsCamber) : stock.Front.Stance),
            Rear = Axle(rims.rear, tyres.rear, own is not null
                ? KeptStance(WheelFitment.RearOffset, WheelFitment.RearHeight, WheelFitment.RearCamber, stock.Rear.Stance)
                : isFitted ? new Stance(from.rearWheelsOffset, from.rearWheelsDist, from.rearWheelsCamber) : stock.Rear.Stance),
            Castor = own is null ? from.castorAngles : Kept(WheelFitment.Castor, stock.Castor),
            Stiffness = own is null ? 0 : Kept(WheelFitment.Stiffness, 0),
            Drive = from.WheelType is WheelType.FWD or WheelType.RWD or WheelType.AWD ? from.WheelType : stock.Drive,
            Plate = from.plate ?? "",
        };

        AxleWheels Axle(Paintable rim, TireInfo tyre, Stance stance)
        {
            // Tyres that nobody chose are those that the model left the works with.
            var isStock = string.IsNullOrEmpty(tyre.id);
            return new AxleWheels
            {
                Rim = new Rim(TuningIds.GetDisksTuningGroup(TuningIds.GroupOf(Item(rim.id))), NumberOf(rim.id)),
                Paint = rim.paint?.color is null ? stock.Front.Paint : new Coat(ColorOf(rim.paint.color), Known(rim.paint.type, PaintKinds)),
                Tyres = isStock ? config.stockTires : Known(NumberOf(tyre.id), TyreKinds, config.stockTires),
                Radius = isStock && !tyre.isChosen && tyre.radius == new TireInfo().radius ? config.stockRimsRadius : Known(tyre.radius, RimSteps, config.stockRimsRadius),
                Height = tyre.height,
                Width = tyre.width,
                Label = NumberOf(tyre.label?.id),
                LabelColor = ColorOf(tyre.label?.color),
                Stance = stance,
            };
        }

        Stance KeptStance(string offset, string height, string camber, Stance usual) =>
            new(Kept(offset, usual.Offset), Kept(height, usual.Height), Kept(camber, usual.Camber));

        float Kept(string mark, float usual) => WheelFitment.Get(own, mark, usual);

        // In the makers' tests, the names of parts stand for instances that nobody owns.
        string? Item(string? id) => own is null ? id : TuningIds.GetTuningName(id) ?? (IsTest ? id : null);

        int NumberOf(string? id) => Item(id) is { } item ? TuningIds.NumberOf(item) : TuningIds.GetTuningNumber(id);

        string PathOf(TunningType kind, string? id) => TuningIds.GetVinylOrTexturePath(kind, Item(id));

        static Color ColorOf(string? color) => Color.TryParse("#" + color, out var read) ? read : default;
    }

    private static int PictureOf(string car, int accessory) =>
        Store.Main.GetInt(CarPaintManager.Instance.GetTextureKeyForDetail(car, TunningType.acsry, CarPaintManager.AccessoryName(accessory)));
}
