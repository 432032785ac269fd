using Orvo.Contract;
using Orvo.Game.Base;
using Orvo.Game.Car.Looks;

namespace Orvo.Workshop.Carmaking;

/// <summary>The configuration, measured from the finished car.</summary>
internal sealed partial class CarAssembler
{
    /// <summary>How many roof accessories <see cref="AccessoryAssets"/> registers, with the empty one.</summary>
    private const int Accessories = 6;

    private CarConfig Configure()
    {
        var (body, trim) = (design.Body, design.Trim);
        var whole = parts[Path("Effects", 0)].PaintableMeshes[0].Bounds;
        var length = body.Front - body.Rear;
        var hood = shops[0].Hinge(Slot.Hood)!.Place;
        var driver = Seat(0, left: true);
        var passengers = new List<DriverPosition> { Seat(0, left: false) };
        if (trim.SeatRows.Length > 1) passengers.AddRange([Seat(1, left: true), Seat(1, left: false)]);

        var growth = Math.Min(Room() / Wheelwright.TyreRadius, 0.12f);
        return new CarConfig(entry.Id)
        {
            IsTuningScriptableObjectsCreated = true,
            DefaultBodyColor = Color.Hex(design.Color),
            wheelsType = Enum.Parse<WheelType>(entry.Drive),
            carSize = (CarConfig.SizeCar)entry.Size,
            // The camera looks under the lid from that end, so this depends on the lid: luggage under a front bonnet is seen from ahead, too.
            engineBehind = hood.Z < 0,
            triggerTRS = new TRS(whole.Center, Quaternion.Identity, whole.Size),
            ProjectorTRS = new TRS(new Vector3(0, 0, whole.Center.Z), Quaternion.Identity, new Vector3(whole.Size.X, whole.Size.Y, whole.Size.Z)),
            TPCameraAnchor = new TRS(new Vector3(0, whole.Size.Y * 0.52f, 0), Quaternion.Identity),
            // The camera stands low in front of a corner of the nose, with the sky behind the car.
            DronCameraAnchor = new TRS(new Vector3(3.1f, 0.8f, length / 2 + 2.9f), Maths.FromAngles(-3, -145, 0)),
            FPCameraPoint = new TRS(shops[0].Eye, Quaternion.Identity),
            FrontCameraPoint = At(0, body.Top[body.Front - 0.5f] + 0.12f, body.Front - 0.5f),
            CatTrs = new TRS(shops[0].CatSeat, Quaternion.Identity),
            // Nothing in the game reads it: the lamps' own places count.
            HeadlightsPosition = At(0, parts[Path("_HL_", 0)].LightConfigs.Average(light => light.TRS.position.y), body.Front + 0.05f),
            HeadlightsColor = entry.Era < 2000 ? new(1, 0.91f, 0.76f) : new(0.93f, 0.97f, 1),
            windowsTuningPoint = At(design.Cabin.Width[0] + 0.05f, (body.Edge[0] + design.Cabin.Top[0]) / 2, -0.2f),
            wheelsTuningPoints = [At(design.Wheels.Track + 0.3f, design.Wheels.Radius, design.Wheels.Front)],
            uiElementsPoints = [At(-whole.Extents.X - 0.55f, whole.Size.Y * 0.72f, 0.1f), At(0, whole.Max.Y + 0.45f, -0.1f),
                At(0, hood.Y + 0.4f, (hood.Z + body.Front) / 2)],
            accessoriesPoints = [.. Enumerable.Range(0, Accessories).Select(OnRoof)],
            wheels = [Wheel(front: true, side: 1), Wheel(front: true, side: -1), Wheel(front: false, side: 1), Wheel(front: false, side: -1)],
            wheelsHeightLimits = new RangeFloat(-growth, growth, 0.5f),
            stockTires = (int)(design.Trim.Rugged ? TyreKind.Offroad : TyreKind.Common),
            stockRimsRadius = design.Tyre,
            wheelsWidthLimits = new RangeFloat(-0.16f, 0.16f, 0.5f),
            frontHeightRange = HeightRange(),
            rearHeightRange = HeightRange(),
            frontCamberRange = new RangeFloat(0, 12, 0),
            rearCamberRange = new RangeFloat(0, 12, 0),
            frontOffsetRange = new RangeFloat(0, 0.06f, 0),
            rearOffsetRange = new RangeFloat(0, 0.06f, 0),
            DriverPosition = driver,
            FemaleDriverPosition = new DriverPosition(driver) { Scale = 0.96f },
            PassengerPositions = passengers,
            FemalePassengerPositions = [.. passengers.Select(seat => new DriverPosition(seat) { Scale = 0.96f })],
            ExtremeExitPoints = [At(0, 0, body.Front + 0.8f), At(0, 0, body.Rear - 0.8f)],
            tuningPointConfigs = [.. Enumerable.Range(0, Slots.Length).Select(Point)],
            bodyKitConfigs = [.. Enumerable.Range(0, Kits.Length + 1).Select(kit => new TuningPointConfig(kit == 0 ? "" : $"Kit{kit}")
            {
                labelsTRS = [At(0, whole.Max.Y + 0.3f, 0)],
                tuningPartConfigs = [new TuningPartConfig()],
            })],
            TuningPartsPaths = Paths(low: false),
            TuningPartsPathsLOD = Paths(low: true),
            BasePartsPath = Path("Base", 0),
            BasePartsPathLOD = Path("Base", 0, low: true),
            // The game reads only how many these are.
            CollidersPaths = [.. Enumerable.Repeat(Path("Collider", 0), Kits.Length + 1)],
            vfxMeshesPaths = [.. Enumerable.Repeat(Path("Effects", 0), Kits.Length + 1)],
            PlaceholderPath = Path("Placeholder", 0),
            EngineSoundPath = EngineAssets.PathOf(entry.Id),
            dashboardMode = CarConfig.DashboardMode.Both,
            InternalDashboardPath = DashboardAssets.PathOf(entry.Id),
            CustomDashboardPath = DashboardAssets.ClusterPathOf(entry.Id),
        };
    }

    /// <summary>Where an accessory stands on the roof, tilted as the roof is there.</summary>
    private TRS OnRoof(int accessory)
    {
        var (cabin, z, reach) = (shops[0].Shells[1], design.Cabin.Front * 0.2f - 0.3f, AccessoryAssets.ReachOf(accessory));
        var (front, rear) = (cabin.Height(0, z + reach), cabin.Height(0, z - reach));
        return new TRS(new Vector3(0, (front + rear) / 2, z), Maths.AxisAngle(Vector3.UnitX, MathF.Atan2(rear - front, 2 * reach) * Maths.ToDegrees));
    }

    private static TRS At(float x, float y, float z) => new(new Vector3(x, y, z), Quaternion.Identity);

    private string[][] Paths(bool low) =>
    [
        .. Slots.Select((slot, index) => index == (int)Slot.Kit
            ? ["", .. Enumerable.Range(1, Kits.Length).Select(kit => Path(slot.Name, kit, low))]
            : Enumerable.Range(0, slot.Count).Select(part => Path(slot.Name, part, low)).ToArray()),
    ];

    // How far a wheel can grow or rise before it touches its arch.
    private float Room() => design.Wheels.Gap * 0.8f;

    // Lowered until the wheels nearly fill their arches, raised as far as a lift kit goes; in between is the height that the designer chose.
    private RangeFloat HeightRange()
    {
        var (down, up) = (Room(), 0.1f);
        return new RangeFloat(-down, up, down / (down + up));
    }

    private TRS Wheel(bool front, int side)
    {
        var (z, track, radius, width) = design.Wheels.Axle(front);
        var size = radius / Wheelwright.TyreRadius;
        return new TRS(new Vector3(side * track, radius, z), Quaternion.Identity, new Vector3(width / Wheelwright.Width, size, size));
    }

    private TuningPointConfig Point(int index)
    {
        var slot = (Slot)index;
        var point = new TuningPointConfig(Slots[index].Name);
        if (slot is Slot.Base or Slot.Kit) return point;
        point.labelsTRS = [new TRS(Marker(slot), Quaternion.Identity)];
        for (var i = 0; i < Slots[index].Count; i++)
        {
            // The third roof of an open car is folded away. Lamps, a rack or a scoop on other roofs leave no room for an accessory.
            var open = slot == Slot.Roof && design.SoftTop.Length > 0 && i == 2;
            var isTaken = slot == Slot.Roof && i > 0 && (design.Trim.Rugged || i == 2);
            point.tuningPartConfigs.Add(new TuningPartConfig
            {
                noRoof = open,
                allowAccessory = !open && !isTaken,
                headlightsColor = slot == Slot.HeadLights && i == BodyShop.YellowLamps ? new(1, 0.78f, 0.24f) : null
            });
        }
        return point;
    }

    // The garage's marker stands a hand's breadth in front of the middle of the slot's part.
    private Vector3 Marker(Slot slot)
    {
        var name = Slots[(int)slot].Name;
        // A car may have no stock part here. Then another part shows where the slot is.
        var index = slot == Slot.Spoiler || design.Seams.Sill <= 0 && slot == Slot.Sides ? 2 : 0;
        var part = parts[Path(name, index)];
        var shown = slot == Slot.Spoiler && design.Bed.Length > 0 ? [part, parts[Path(name, BodyShop.BedCover)]] : new[] { part };
        var bounds = shown.SelectMany(one => one.PaintableMeshes.Concat(one.OtherMeshes)).Select(mesh => mesh.Bounds).Aggregate((a, b) => a.With(b));
        var center = bounds.Center + (Vector3)part.TRS.position;
        return slot switch
        {
            Slot.Front => center with { X = 0, Z = bounds.Max.Z + 0.15f },
            Slot.Rear => center with { X = 0, Z = bounds.Min.Z - 0.15f },
            Slot.Hood or Slot.Roof or Slot.Spoiler => center with { X = 0, Y = center.Y + bounds.Extents.Y + 0.1f },
            Slot.HeadLights => center with { X = bounds.Max.X * 0.8f, Z = center.Z + 0.1f },
            Slot.RearLights => center with { X = bounds.Max.X * 0.8f, Z = center.Z - 0.1f },
            Slot.FrontWings => center with { X = bounds.Max.X + 0.12f, Y = design.Wheels.Radius * 2.2f, Z = design.Wheels.Front },
            Slot.RearWings => center with { X = bounds.Max.X + 0.12f, Y = design.Wheels.Radius * 2.2f, Z = design.Wheels.Rear },
            _ => center with { X = bounds.Max.X + 0.1f },
        };
    }

    // A seat, and what somebody on it reaches. Each time the configuration is read, Seating fits a body to it, and sets its size and pose anew.
    private DriverPosition Seat(int row, bool left)
    {
        var (trim, side) = (design.Trim, left ? -1 : 1);
        var x = side * -shops[0].Eye.X;
        var (y, z, floor) = (trim.SeatHeight, trim.SeatRows[row], design.Body.Lines[0].Y[0] + 0.08f);
        var reach = row == 0 ? 0.82f : 0.5f;
        var drives = left && row == 0;
        var hands = drives ? shops[0].SteeringWheel - new Vector3(x - SteeringWheel.Radius, y, z) : new Vector3(0.14f, 0.08f, 0.34f);
        var door = side * (design.Body.Width[0] + 0.6f);
        TRS Hand(int hand) => At(x + hand * hands.X, y + hands.Y, z + hands.Z);
        return new DriverPosition
        {
            PlayerTRS = At(x, y, z + 0.14f),
            LeftLegTargetTRS = At(x - 0.11f, floor, z + reach),
            RightLegTargetTRS = At(x + 0.11f, floor, z + reach),
            LeftLegHintTRS = At(x - 0.16f, y + 0.3f, z + 0.6f),
            RightLegHintTRS = At(x + 0.16f, y + 0.3f, z + 0.6f),
            LeftHandTargetTRS = Hand(-1),
            RightHandTargetTRS = Hand(1),
            LeftHandHintTRS = At(x - 0.36f, y + 0.06f, z + 0.16f),
            RightHandHintTRS = At(x + 0.36f, y + 0.06f, z + 0.16f),
            LeftWheelPointTRS = Hand(-1),
            RightWheelPointTRS = Hand(1),
            HeadAimTargetTRS = At(x, y + 0.7f, z + 8),
            ExitOffsetTRS = new TRS(new Vector3(door, 0, z + 0.3f), Maths.FromAngles(0, side * 90, 0)),
            PointTRS = At(x, y + 0.45f, z + 0.1f),
            HasAddedHandPosition = drives,
            AddedHandTargetTRS = At(x - side * 0.32f, y + 0.12f, z + 0.42f),
            hasSteeringWheel = drives,
        };
    }
}
