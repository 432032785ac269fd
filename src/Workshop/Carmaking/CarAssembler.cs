using Orvo.Game.Base;
using Orvo.Game.Car.Driving;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Workshop.Carmaking.Shaping;

namespace Orvo.Workshop.Carmaking;

/// <summary>Makes everything that the game needs of one car out of its design.</summary>
internal sealed partial class CarAssembler
{
    /// <summary>Names of the slots' objects, and how many parts each has to choose from.</summary>
    private static readonly (string Name, int Count)[] Slots =
    [
        ("Base", 0), ("_Kit_", 0), ("_Front_", 4), ("_Rear_", 4), ("_Hood_", 4), ("_Roof_", 3), ("_Side_", 4),
        ("_Spoiler_", 5), ("_HL_", 3), ("_RL_", 3), ("_FWing_", 3), ("_RWing_", 3), ("_Mirrors_", 3),
    ];

    /// <summary>For each body kit, the number of the part that it takes from each of <see cref="Slots"/>.</summary>
    private static readonly int[][] Kits =
    [
        [0, 0, 2, 1, 1, 0, 1, 2, 1, 1, 1, 1, 1],
        [0, 0, 3, 3, 3, 0, 3, 4, 1, 2, 2, 2, 2],
    ];

    /// <summary>How many threads build a car; the game, its drawing and its server need processors, too.</summary>
    private static readonly int Threads = Math.Max(Math.Max(1, Environment.ProcessorCount / 2), Environment.ProcessorCount - 3);

    private readonly CarEntry entry;
    private readonly CarDesign design;
    private readonly Dictionary<string, TuningPart> parts = [];

    /// <summary>One for each variant of the parts, the stock ones first; and the same again for cars that are far away.</summary>
    private readonly BodyShop[] shops;
    private readonly BodyShop[] lowShops;

    private CarAssembler(CarEntry entry, CarDesign design)
    {
        (this.entry, this.design) = (entry, design);
        shops = Shops(Detail.Full);
        lowShops = Shops(Detail.Low);

        // Mostly the player waits for this one car, so its variants are built in parallel.
        BodyShop[] Shops(Detail detail) => [.. Enumerable.Range(0, Slots.Max(static slot => slot.Count)).AsParallel().AsOrdered()
            .WithDegreeOfParallelism(Threads).Select(variant => new BodyShop(design, detail, variant).Build())];
    }

    public static CarModel Make(CarEntry entry, CarDesign design) => new CarAssembler(entry, design).Assemble();

    private string Path(string name, int index, bool low = false) => $"Tuning/{entry.Id}{(low ? "_LOD" : "")}/{name}/{index}";

    private CarModel Assemble()
    {
        foreach (var low in new[] { false, true })
        {
            var from = low ? lowShops : shops;
            parts[Path("Base", 0, low)] = Fixed(from[0], Slot.Base);
            for (var slot = Slot.Front; slot <= Slot.Mirrors; slot++)
                for (var i = 0; i < Slots[(int)slot].Count; i++)
                    parts[Path(Slots[(int)slot].Name, i, low)] = Part(from[i], slot);
            for (var kit = 0; kit < Kits.Length; kit++) parts[Path("_Kit_", kit + 1, low)] = Kit(from, Kits[kit]);
        }
        var hull = Hulls.Convex(shops[0]);
        var whole = Hulls.Closed(shops[0]);
        parts[Path("Collider", 0)] = new TuningPart { TuningPointName = "Collider", PaintableMeshes = [hull] };
        parts[Path("Effects", 0)] = new TuningPart { TuningPointName = "Effects", PaintableMeshes = [whole] };
        parts[Path("Placeholder", 0)] = new TuningPart
        {
            TuningPointName = "Placeholder",
            OtherMeshes = [whole],
            OtherMeshesMaterials = [CarMaterials.Placeholder],
            OtherMeshesMaterialIndices = [0]
        };
        return new CarModel(Configure(), parts);
    }

    private static TuningPart Part(BodyShop shop, Slot slot) => shop.Hinge(slot) is { } hinge ? Moving(shop, slot, hinge) : Fixed(shop, slot);

    private static TuningPart Fixed(BodyShop shop, Slot slot) => AddFittings(Meshes(Slots[(int)slot].Name, shop[slot], Vector3.Zero), shop, slot);

    // The meshes of a part that opens have their origin at its hinge, around which they turn; lamps and plates on it keep the car's coordinates.
    private static TuningPart Moving(BodyShop shop, Slot slot, Hinge hinge)
    {
        var part = AddFittings(Meshes(Slots[(int)slot].Name, shop[slot], hinge.Place), shop, slot);
        part.TRS = new TRS(hinge.Place, Quaternion.Identity);
        part.UseTRSDelta = true;
        part.TRSDelta = new TRSDelta(new TRS(part.TRS), new TRS(hinge.Place, Maths.AxisAngle(Vector3.UnitX, hinge.Angle)), hinge.Seconds)
        {
            tag = hinge.Tag,
            payloadTag = hinge.Tag
        };
        return part;
    }

    private TuningPart Kit(BodyShop[] from, int[] choice)
    {
        // Cars for rough ground get no wing on stilts with their body kits.
        if (design.Trim.Rugged) choice = [.. choice.Select((part, slot) => slot == (int)Slot.Spoiler ? 0 : part)];
        var whole = new Solid();
        var kit = new TuningPart();
        for (var slot = Slot.Front; slot <= Slot.Mirrors; slot++)
        {
            var shop = from[choice[(int)slot]];
            if (shop.Hinge(slot) is { } hinge) kit.ChildParts.Add(Moving(shop, slot, hinge));
            else
            {
                whole.Add(shop[slot]);
                AddFittings(kit, shop, slot);
            }
        }
        var meshes = Meshes(Slots[(int)Slot.Kit].Name, whole, Vector3.Zero);
        (kit.TuningPointName, kit.PaintableMeshes, kit.WindowsMeshes) = (meshes.TuningPointName, meshes.PaintableMeshes, meshes.WindowsMeshes);
        (kit.OtherMeshes, kit.OtherMeshesMaterials, kit.OtherMeshesMaterialIndices) = (meshes.OtherMeshes, meshes.OtherMeshesMaterials,
            meshes.OtherMeshesMaterialIndices);
        return kit;
    }

    private static TuningPart Meshes(string name, Solid solid, Vector3 origin)
    {
        var (paint, glass, others, materials) = (new List<Mesh>(), new List<Mesh>(), new List<Mesh>(), new List<Material>());
        foreach (var (finish, mesh) in solid.Meshes)
        {
            mesh.Name = name + finish;
            if (origin != Vector3.Zero)
                for (var i = 0; i < mesh.Positions.Length; i++) mesh.Positions[i] -= origin;
            if (finish == Finish.Paint) paint.Add(mesh);
            else if (finish == Finish.Glass) glass.Add(mesh);
            else
            {
                others.Add(mesh);
                materials.Add(finish switch
                {
                    Finish.Lens => CarMaterials.Lens,
                    Finish.Seam => CarMaterials.Seams,
                    Finish.Lining => CarMaterials.Lining,
                    _ => CarMaterials.Details,
                });
            }
        }
        return new TuningPart
        {
            TuningPointName = name,
            PaintableMeshes = [.. paint],
            WindowsMeshes = [.. glass],
            OtherMeshes = [.. others],
            OtherMeshesMaterials = [.. materials],
            OtherMeshesMaterialIndices = [.. Enumerable.Range(0, materials.Count)],
        };
    }

    // Adds lamps, plates, mirrors and pipes to the part that carries them.
    private static TuningPart AddFittings(TuningPart part, BodyShop shop, Slot slot)
    {
        // Indicators shine more to the sides than other lamps: the last number is an angle.
        part.LightConfigs = [.. part.LightConfigs, .. Lamps(shop, slot)
            .Select(light => new LightConfig(light.Type, new TRS(light.Place, Maths.LookRotation(light.Out)),
                light.Type == Tarvo_Light.LightType.Indicator ? 80 : 60))];
        if (shop.PlatePlaces.TryGetValue(slot, out var plate)) part.Plates = [.. part.Plates, new TRS(plate.Place, plate.Turn)];
        part.Mirrors = [.. part.Mirrors, .. shop.MirrorGlasses.Where(glass => glass.Slot == slot)
            .Select(static glass => new TRS(glass.Place, Quaternion.Identity, new Vector3(glass.Size, 1)))];
        if (slot != Slot.Rear || shop.ExhaustPlaces.Count == 0) return part;
        var back = Maths.LookRotation(-Vector3.UnitZ);
        part.Exhausts = [.. shop.ExhaustPlaces.Select(place => new TRS(place, back))];
        part.ExhaustControllers = [new TRS(shop.ExhaustPlaces.Aggregate(Vector3.Zero, (sum, place) => sum + place) / shop.ExhaustPlaces.Count, back)];
        return part;
    }

    // A light without a glass of its own shines out of the slot's main lamp. Pop-up lamps get no indicators: nobody would see them while the lamps
    // are down.
    private static List<(Slot Slot, Tarvo_Light.LightType Type, Vector3 Place, Vector3 Out)> Lamps(BodyShop shop, Slot slot)
    {
        var lamps = shop.Lights.Where(light => light.Slot == slot).ToList();
        (Tarvo_Light.LightType Main, Tarvo_Light.LightType[] Others) wanted = slot switch
        {
            Slot.HeadLights when shop.Hinge(slot) is not null => (Tarvo_Light.LightType.HeadLight, [Tarvo_Light.LightType.HighBeamHeadLight]),
            Slot.HeadLights => (Tarvo_Light.LightType.HeadLight, [Tarvo_Light.LightType.HighBeamHeadLight, Tarvo_Light.LightType.Indicator]),
            Slot.RearLights => (Tarvo_Light.LightType.BrakeLight, [Tarvo_Light.LightType.ReverseLight, Tarvo_Light.LightType.Indicator]),
            _ => (default, []),
        };
        var main = lamps.Where(light => light.Type == wanted.Main).ToList();
        foreach (var type in wanted.Others)
            if (!lamps.Exists(light => light.Type == type)) lamps.AddRange(main.Select(light => light with { Type = type }));
        return lamps;
    }
}
