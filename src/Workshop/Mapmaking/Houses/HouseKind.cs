using Orvo.Workshop.Mapmaking.Surfaces;

namespace Orvo.Workshop.Mapmaking.Houses;

/// <summary>A family of buildings: what they are faced with, how large they get, and how they end above.</summary>
internal sealed record HouseKind(string Name, string Facade)
{
    public static readonly HouseKind[] All =
    [
        new("brick", "Brick") { Width = (12, 22), Depth = (14, 20), Floors = (3, 6), Street = MapMaterials.StreetFloors.Shops, Cornice = 0.5f,
            HasStairs = true, Tints = ["#B4694E", "#A35A45", "#C28A68", "#8F5546", "#BBA086", "#9A6A55"] },
        new("theatre", "Brick") { Width = (14, 22), Depth = (14, 20), Floors = (2, 4), Street = MapMaterials.StreetFloors.Clubs, Cornice = 0.7f,
            HasStairs = true, IsLoud = true, Tints = ["#7A4A5C", "#5F5578", "#8A5A48", "#4F6478", "#A0705A"] },
        new("painted", "Brick") { Width = (9, 16), Depth = (13, 18), Floors = (2, 5), Street = MapMaterials.StreetFloors.Shops, Cornice = 0.5f,
            Tints = ["#F0A898", "#F5D58C", "#9CCFBE", "#A8C6EA", "#E9B4D0", "#F2EBDD", "#E88A6A"] },
        new("stone", "Stone") { Width = (18, 30), Depth = (18, 26), Floors = (7, 15), Street = MapMaterials.StreetFloors.Shops, Cornice = 0.8f, Steps = 2,
            Tints = ["#D2C2A4", "#BFB4A0", "#C9AE8C", "#AFA79A"] },
        new("glass", "Glass") { Width = (24, 34), Depth = (24, 32), Floors = (16, 34), Street = MapMaterials.StreetFloors.Halls, Steps = 1,
            Crowns = ["#FFE2B0", "#2FA0FF", "#FF7A1A", "#FF50E8", "#3CE8A0"], Tints = ["#DCE6EA", "#BFD3D8", "#E6E0D6", "#C3CEDB", "#D9C7B0"] },
        new("warehouse", "Metal") { Width = (26, 44), Depth = (22, 34), Floors = (1, 2), Street = MapMaterials.StreetFloors.Gates,
            Tints = ["#9AA3A2", "#B4A58C", "#7E929C", "#A97B62"] },
        new("home", "Boards") { Width = (9, 12), Depth = (9, 12), Floors = (1, 2), HasGable = true, Gap = 7, SetBack = 5,
            Tints = ["#E0D6BF", "#B9C4BC", "#D7B58E", "#C8CED2", "#BFA58A"] },
        new("chalet", "Boards") { Width = (10, 14), Depth = (10, 13), Floors = (1, 2), IsChalet = true, Gap = 9, SetBack = 7,
            Tints = ["#A9714A", "#8A5A3C", "#C08A5C", "#9C6844", "#74503A"] },
        new("neon", "Tiles") { Width = (7, 12), Depth = (12, 18), Floors = (4, 10), Street = NightShops, Neon = 1, Gap = 0.2f,
            Tints = ["#8A8E9C", "#6E7484", "#A09AA0", "#7A6C7E", "#5E6A78", "#B4B2B8"] },
        new("tiled", "Tiles") { Width = (9, 16), Depth = (12, 18), Floors = (3, 7), Street = NightShops, Neon = 0.4f,
            Tints = ["#B8BAC2", "#9AA4AC", "#A89C98", "#8C94A4", "#C4C0BC"] },
        new("spire", "Glass") { Width = (20, 30), Depth = (20, 28), Floors = (13, 27), Street = NightShops, Neon = 1, Steps = 1,
            Crowns = ["#FF2E93", "#38E0FF", "#B07CFF", "#FF5A3C"], Tints = ["#8FA4BC", "#7E8CA8", "#A4A8BC"] },
    ];

    private const int NightShops = MapMaterials.StreetFloors.NightShops;

    public (float Least, float Most) Width { get; init; }
    public (float Least, float Most) Depth { get; init; }
    /// <summary>How many floors there are, not counting a ground floor that looks different from them.</summary>
    public (int Least, int Most) Floors { get; init; }
    public string[] Tints { get; init; } = ["#FFFFFF"];

    /// <summary>The picture on the ground floor's front, as a row of the street floors; below zero the ground floor looks like the others.</summary>
    public int Street { get; init; } = -1;

    /// <summary>Whether some of these houses have a fire escape of iron on their front.</summary>
    public bool HasStairs { get; init; }

    /// <summary>Whether every house has a lit sign over the pavement and tubes of light along its front.</summary>
    public bool IsLoud { get; init; }

    /// <summary>How densely neon signs hang on the front; above 0 the ground floor has the night city's shops, whatever <see cref="Street"/> says.</summary>
    public float Neon { get; init; }

    /// <summary>How far the roof's edge stands out.</summary>
    public float Cornice { get; init; } = 0.2f;

    /// <summary>How many times a tall house gets narrower on its way up.</summary>
    public int Steps { get; init; }
    public bool HasGable { get; init; }

    /// <summary>Whether it is a chalet: white below, timber above, under a broad roof.</summary>
    public bool IsChalet { get; init; }

    /// <summary>Metres between neighbours.</summary>
    public float Gap { get; init; } = 0.4f;
    /// <summary>Metres from the pavement.</summary>
    public float SetBack { get; init; } = 0.3f;

    /// <summary>Colours of the lines of light around the tops of tall houses; none for most families.</summary>
    public string[] Crowns { get; init; } = [];

    public static HouseKind Find(string name) =>
        All.FirstOrDefault(kind => kind.Name == name)
            ?? throw new InvalidDataException($"There is no family of houses \"{name}\"; there are {string.Join(", ", All.Select(kind => kind.Name))}.");
}
