/*
 * Checks that a CarLook survives each form it is kept or sent in, and that a CarSkin shows it
 * faithfully. Tuned rolls a much changed look from a seed; tests write such looks out, read them
 * back and compare them as values. Others start from broken or partial data and expect stock
 * values in the gaps. Many of them work through state that the whole game shares, such as CarPark,
 * Inventory, Store and Identity, which they fill before asking for a look.
 */
using Orvo.Contract;
using Orvo.Contract.Rooms;
using Orvo.Engine.Graphics;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Workshop.Carmaking;

namespace Orvo.Tests.Workshop.Carmaking;

/// <summary>How a car looks, as a value: kept, told to others, and put on.</summary>
public sealed class CarLookTests : WholeGame
{
    private const string Model = "TOKARI_SARN";

    private static CarLook Tuned(string model, int seed)
    {
        // The same seed gives the same look, as long as the dice are thrown in the same order;
        // moving a line below changes the looks the tests work with. Coat(1) serves where only a
        // colour is wanted, since its kind can only be 0.
        var (dice, stock) = (new Random(seed), CarLook.Stock(model));
        var look = stock with
        {
            Parts = [.. CarSpawner.TuningPointsNames.Select((_, place) => place == 1 ? 0 : dice.Next(stock.Config.CountAt(place)))],
            Paint = Coat(6),
            Texture = new Decal(TuningIds.GetVinylOrTexturePath(TunningType.tex, "Any_tex_1_3"), Coat(1).Color),
            SecondVinyl = new Decal(TuningIds.GetVinylOrTexturePath(TunningType.vnl, "Any_vnl_2_4"), Coat(1).Color, IsPaint: false),
            Glass = Coat(4),
            Neon = Coat(3),
            Smoke = Coat(3),
            Front = Axle(),
            Rear = Axle() with { Tyres = (stock.Rear.Tyres + 1) % 4, Radius = dice.Next(4) },
            Castor = 0.25f,
            Stiffness = 0.75f,
            Drive = WheelType.AWD,
            Plate = "TUNED 7",
        };
        // The dice may choose an accessory that doesn't go with the car or its other parts; it is
        // then set back to 0.
        return CarSpawner.AllowsAccessory(look.Config, look.Parts) ? look : look.With(TunningType.acsry, 0);

        // A colour that can be stored exactly.
        Coat Coat(int kinds) => new(Color.Hex($"{dice.Next(0x1000000):X6}"), dice.Next(kinds));

        // What isn't named here, such as tyres and radius, stays as on the stock front axle. The
        // rear then moves its tyres on by one, with 3 turning into 0, so they differ from stock.
        AxleWheels Axle() => stock.Front with
        {
            Rim = new Rim(dice.Next(5), 1 + dice.Next(4)),
            Paint = Coat(6),
            Label = dice.Next(5),
            LabelColor = Coat(1).Color,
            Height = dice.NextSingle(),
            Width = dice.NextSingle(),
            Stance = new Stance(dice.NextSingle(), dice.NextSingle(), dice.NextSingle()),
        };
    }

    [Fact]
    public void A_look_comes_back_whole_from_a_room_and_from_a_stored_tuning()
    {
        // The car's place in the list is its seed, so each model gets a look of its own that is
        // the same on every run.
        foreach (var (number, car) in CarWorkshop.Cars.Index())
        {
            var look = Tuned(car.Id, number);
            Assert.Equal(look, CarLook.Of(look.ToProperties()));
            Assert.Equal(look, CarLook.FromText(look.ToText()));
            Return(car.Id, look);
            // Stock tyres on rims of every size.
            for (var size = 0; size < 4; size++) Return(car.Id, look with { Front = look.Front with { Radius = size }, Rear = look.Rear with { Radius = size } });
        }

        // Stores the look as a car the player owns and reads it back with CarLook.Own. The
        // inventory gives every tuning item an id of the player's own, so those ids have to be
        // resolved to items again. Stances, castor and stiffness lie in the Store, apart from the
        // tuning, and are written separately.
        static void Return(string car, CarLook look)
        {
            CarPark.Now.Cars["mine"] = new CarInfo { carId = "mine", carName = car };
            Inventory.Now.Parts = OrvoSettings.Economy.TuningItems.Keys.ToDictionary(static item => item, static item => "my " + item);
            Keep(WheelFitment.FrontOffset, WheelFitment.FrontHeight, WheelFitment.FrontCamber, look.Front.Stance);
            Keep(WheelFitment.RearOffset, WheelFitment.RearHeight, WheelFitment.RearCamber, look.Rear.Stance);
            Store.Main.Set("mine" + WheelFitment.Castor, look.Castor);
            Store.Main.Set("mine" + WheelFitment.Stiffness, look.Stiffness);
            // The tuning goes through JSON on its way, so a field that gets lost in writing or
            // reading shows up as a difference.
            CarPark.Now.Keep("mine", ContractJson.Read<CarInstanceTuning>(ContractJson.Write(look.ToTuning()))!);
            Assert.Equal(look, CarLook.Own("mine"));
        }

        static void Keep(string offset, string height, string camber, Stance stance)
        {
            Store.Main.Set("mine" + offset, stance.Offset);
            Store.Main.Set("mine" + height, stance.Height);
            Store.Main.Set("mine" + camber, stance.Camber);
        }
    }

    [Fact]
    public void A_stranger_with_broken_properties_gets_a_usual_car()
    {
        // The plate is emptied in what is expected, because neither an empty table nor one with
        // 9000 signs for a plate may yield a text.
        var stock = CarLook.Stock(Model) with { Plate = "" };
        Assert.Equal(stock, CarLook.Of([], Model));
        // Only the model is valid here. The rest is of the wrong type, out of range, not a finite
        // number or a path to some other file, and each must fall back to stock without spoiling
        // the others.
        Assert.Equal(stock, CarLook.Of(new PropertyTable
        {
            ["carId"] = Model,
            ["bodyC"] = new Vector3(float.NaN, 9, -4),
            ["v1"] = "../../secret",
            ["v2"] = 7,
            ["texture"] = "cars/list.json",
            ["plate"] = new string('<', 9000),
            ["selectedTuningIndices"] = new[] { 99, -3, int.MaxValue },
            ["frg"] = -5,
            ["fr"] = 999,
            ["ft"] = int.MinValue,
            ["frr"] = 40,
            ["fwh"] = float.PositiveInfinity,
            ["rww"] = float.NaN,
            ["fsd"] = 1e30f,
            ["rdo"] = -3f,
            ["castor"] = float.NaN,
            ["bodyPaintType"] = -1,
            ["rrpt"] = 66,
            ["neonT"] = 77,
            ["cloudT"] = -1,
            ["WheelType"] = 12,
            ["tint"] = 900,
            ["fwl"] = -9,
            ["rwl"] = int.MaxValue,
        }));
        // With an unknown model and no other to fall back on, the first car of the list is taken.
        Assert.Equal(CarList.All[0].Id, CarLook.Of(new PropertyTable { ["carId"] = "../NOBODY" }).Model);
    }

    /// <summary>The title shows the car before anybody has signed in.</summary>
    [Fact]
    public void The_title_shows_the_car_of_the_player_who_was_here_last()
    {
        var (first, second) = (Tuned(Model, 3), Tuned("HALVREN_PIM", 4));
        Assert.Equal((false, CarLook.Stock(LastCar.Model)), (LastCar.IsKnown, CarLook.Last));
        Play("ann", first);
        Play("bob", null);
        // Bob was here last and has kept no car, so the title shows the usual one and not Ann's.
        Assert.Equal((false, CarLook.Stock(LastCar.Model)), (LastCar.IsKnown, CarLook.Last));
        Play("bob", second);
        Assert.Equal(second, CarLook.Last);
        // Ann keeps nothing this time; her earlier look must come back, which shows that looks are
        // kept for each player.
        Play("ann", null);
        Assert.Equal(first, CarLook.Last);
        // A look that can't be read any more is replaced by that of a new car.
        Identity.SignIn("ann");
        // The model stays readable while the start of the text is spoiled, so a stock car of that
        // same model is expected.
        LastCar.Keep(Model, "?" + first.ToText()[9..]);
        Assert.Equal(CarLook.Stock(Model), CarLook.Last);

        // Plays one visit: sign in, become the last player, perhaps keep a car, and sign out.
        // Signing out matters, as the title asks for the look while nobody is signed in.
        static void Play(string player, CarLook? car)
        {
            Identity.SignIn(player);
            Store.Main.Set(Identity.LastKey, player);
            if (car is not null) LastCar.Keep(car.Model, car.ToText());
            Identity.SignIn(null);
        }
    }

    /// <summary>
    /// Each row gives the picture, the car's paint, the layer's colour and the colour expected.
    /// With stripes_05 a layer that differs from the paint keeps its colour, as 35C989 does on
    /// FFFFFF; one that equals it gives way, to 15171A on white and to FFFFFF on C01010. The other
    /// two pictures come out white although their layers differ from the paint.
    /// </summary>
    [Theory]
    [InlineData("stripes/stripes_05", "FFFFFF", "FFFFFF", "15171A")]
    [InlineData("stripes/stripes_05", "C01010", "C01010", "FFFFFF")]
    [InlineData("stripes/stripes_05", "15171A", "FFFFFF", "FFFFFF")]
    [InlineData("stripes/stripes_05", "FFFFFF", "35C989", "35C989")]
    [InlineData("stripes/stripes_09", "FFFFFF", "15171A", "FFFFFF")]
    [InlineData("flames/flames_02", "202020", "C01010", "FFFFFF")]
    public void A_new_decal_has_at_first_a_colour_that_stands_out(string picture, string paint, string layer, string seen)
    {
        var look = CarLook.Stock(Model) with { Paint = new Coat(Color.Hex(paint)) };
        Assert.Equal(seen, look.ColorFor("vinils/" + picture, Color.Hex(layer)).ToHex());
    }

    [Fact]
    public void A_tuning_is_taken_over_from_what_the_player_owns_and_from_packs()
    {
        // Maps the player's own ids to items: "hood" leads to the item ending in 0_2, which Check
        // expects as 2 in the bonnet's place. The kit "nobody's" is missing here on purpose, and
        // must leave the car's kit as stock.
        Inventory.Now.Parts = new() { [$"{Model}_bHood_0_2"] = "hood", ["Any_vnl_1_3"] = "vinyl", ["Any_discs_4_2"] = "rims" };
        var tuning = new CarInstanceTuning
        {
            bodyHood = new Paintable { id = "hood" },
            vinyl1 = new Colorable { id = "vinyl", color = "FF0000" },
            discs = new Disks { front = new Paintable { id = "rims" } },
            paint = new Paint { type = 1, color = "00FF00" },
            bodyKit = "nobody's",
        };
        (CarPark.Now.Cars["mine"], CarPark.Now.Tuning["mine"]) = (new CarInfo { carId = "mine", carName = Model }, tuning);
        Check(CarLook.Own("mine"));
        (tuning.bodyHood.id, tuning.vinyl1.id, tuning.discs.front.id, tuning.bodyKit) = ($"{Model}_bHood_0_2", "Any_vnl_1_3", "Any_discs_4_2", null);
        // By now the tuning names the items themselves, as a pack has no inventory to look ids up
        // in; the same Check must hold.
        var pack = new CarPackData { id = "tokari_sarn_3", tuning = tuning };
        Check(CarLook.Of(pack));
        // What a pack does not mention is as on a stock car of the model.
        var (packed, stock) = (CarLook.Of(pack), CarLook.Stock(Model));
        Assert.Equal((stock.Glass, stock.Front.Paint, stock.Front.Stance), (packed.Glass, packed.Front.Paint, packed.Front.Stance));
        // The pack holds this same tuning object, so the change shows when the look is read again.
        tuning.rearWheelsDist = 0.1f;
        Assert.Equal(0.1f, CarLook.Of(pack).Rear.Stance.Height);

        static void Check(CarLook look)
        {
            // Place 4 is the bonnet's.
            Assert.Equal((FittedParts.Stock.With(4, 2), new Rim(2, 2)), (look.Parts, look.Front.Rim));
            // The tuning's 00FF00 of type 1 becomes green with kind 1, and FF0000 becomes red.
            Assert.Equal((new Coat(new Color(0, 1, 0), 1), new Color(1, 0, 0)), (look.Paint, look.FirstVinyl.Color));
            Assert.NotNull(AssetsLoader.LoadAsset<Texture>(look.FirstVinyl.Picture));
        }
    }

    /// <summary>Nothing stays of what was tried on before.</summary>
    [Fact]
    public void A_car_that_changes_its_look_is_like_one_that_was_built_with_it()
    {
        var car = CarSkin.Show(Model);
        var look = Tuned(Model, 5);
        // One car wears these eight looks in turn, and after each it must draw the same as a car
        // built fresh with that look. The order matters: parts are added, swapped and taken off
        // again, and the last look changes the model too.
        foreach (var next in new[]
        {
            look with { Parts = FittedParts.Stock }, look, look.With(TunningType.bKit, 1), look.With(TunningType.splr, 3),
            look with { Rear = look.Front, Neon = default }, look with { Plate = "OTHER" }, CarLook.Stock(Model), Tuned("HALVREN_PIM", 2),
        })
        {
            car.Wear(next);
            var built = CarSkin.Show(next);
            // Both cars get the same step of game time before they are compared.
            Loop.Advance(0.02);
            Assert.Equal(Things(built), Things(car));
            built.Object.Destroy();
        }
    }

    [Fact]
    public void Only_what_differs_is_made_anew()
    {
        var car = CarSkin.Show(Model);
        // Remembers the objects themselves, so the comparisons below tell whether a part was kept
        // or made again. Paint, plate and spoiler must leave all three alone; a new rear rim may
        // replace only the wheels.
        var (body, wheels, hood) = (car.Visuals, car.Wheels, Part("_Hood_"));
        car.Wear(car.Look with { Paint = new Coat(new Color(1, 0, 0)), Plate = "RED" });
        car.Wear(car.Look.With(TunningType.splr, 2));
        Assert.Equal((body, wheels, hood), (car.Visuals, car.Wheels, Part("_Hood_")));
        car.Wear(car.Look with { Rear = car.Look.Rear with { Rim = new Rim(1, 1) } });
        Assert.Equal((body, hood), (car.Visuals, Part("_Hood_")));
        Assert.NotEqual(wheels, car.Wheels);

        // Searches anew on each call, so a hood that had been rebuilt would not equal the one
        // remembered.
        SceneObject? Part(string name) => car.TuningContainer!.Object.Find(name);
    }

    /// <summary>All that is drawn of a car, with its place.</summary>
    private static string[] Things(CarSkin car) => [.. car.Object.GetInChildren<MeshRenderer>().Where(static part => part.Enabled).Select(part =>
        $"{part.Object.Name} {part.Mesh?.Positions.Length} {part.Material?.Name} {Rounded(part.Transform.Position)} {Rounded(part.Transform.Scale)}").Order()];

    /// <summary>
    /// Three decimals hide the tiny differences that arise when a place is calculated in another
    /// order: 1.00004 and 1.00001 both become 1.
    /// </summary>
    private static Vector3 Rounded(Vector3 place) => new(MathF.Round(place.X, 3), MathF.Round(place.Y, 3), MathF.Round(place.Z, 3));
}
