/*
 * Turns a map design into a finished model by running one builder after another over a few shared
 * objects. The road net, the pavement, the land, the floor and the mesh book are made once and
 * handed from step to step, and meshes, solids, boxes and lamps gather in the book until the end.
 * The order of the steps matters, as later ones read what earlier ones left behind. Square grids
 * of heights are then sampled from the land, raised by boxes and lowered along tunnels. Light is
 * baked last, over the assembled map.
 */
using Orvo.Workshop.Mapmaking.Houses;
using Orvo.Workshop.Mapmaking.Lands;
using Orvo.Workshop.Mapmaking.Matches;
using Orvo.Workshop.Mapmaking.Roads;
using Orvo.Workshop.Mapmaking.Sights;

namespace Orvo.Workshop.Mapmaking;

/// <summary>Makes a map out of its design: roads first, then the ground between them, then everything that stands there.</summary>
internal static class MapBuilder
{
    public static MapModel Build(MapDesign design)
    {
        // This kind of land makes its whole model by itself, so a step added below does not reach
        // it.
        if (design.Land.Kind == Skyland.Kind) return new Skyland(design).Build();
        var net = new RoadNet(design.Roads);
        var pavement = new Pavement();
        var book = new MeshBook(design.Reach) { IsSnowy = design.IsSnowy };
        new RoadMesher(net, pavement, book).Build();
        var land = Land.Create(design, new RoadField(net, design.Land.Streams.Length > 0));
        var floor = new Floor();
        // Cliffs and tunnels are made here because the ground builder takes them, but their own
        // Build has to wait for the dresser, which needs the floor.
        var cliffs = new Cliffs(land);
        var tunnels = new Tunnels(net, land, pavement);
        new GroundBuilder(design, land, pavement, book, floor, cliffs, tunnels).Build();
        // Waterfront and streams ask the floor for heights and leave out what has none, so they
        // come after the ground.
        new Waterfront(design, floor, book).Build();
        new Lands.Streams(design).Build(floor, book);
        new Esplanade(design, floor, book).Build();
        var dresser = new Dresser(design, net, land, floor, book);
        cliffs.Build(book, dresser);
        tunnels.Build(book, dresser);
        // Only the night city has rain, and these lines of light belong to it.
        if (design.Land.Numbers.ContainsKey("rain")) new NeonLines(net, book).Build();
        new Landmarks(design, net, floor, book, dresser).Build();
        new Markings(design, net, floor, book).Build();
        new Decks(design, floor, book, dresser).Build();
        if (design.Stadium is { } stadium) new Stadium(stadium, book).Build();
        new Crossings(net, book, dresser).Build();
        new Roadside(net, land, floor, book, dresser).Build();
        new TownPlanner(design, net, pavement, floor, book, dresser).Build();
        new Skyline(design, book).Build();
        dresser.Dress(design.Dressing);
        // What a variant adds comes last, so that everything else stands where it does in the original map.
        new Landmarks(design with { Landmarks = design.More.Landmarks }, net, floor, book, dresser).Build();
        dresser.Dress(design.More.Dressing);
        // Sampled once from the land and used for both grids below, which each work on a copy.
        var heights = Heights(design, land);
        // The book is emptied into the model only now, when all builders have added to it. Snow
        // goes on before reflections are poured. Shades raise Heights but not Hills, and Hills
        // stays an empty grid where neither land nor districts hide anything.
        var map = new MapModel
        {
            Pieces = new Reflections(design, land, book.Props).Pour(design.IsSnowy ? SnowCover.Over(book.ToPieces(), book.FreeOfSnow) : book.ToPieces()),
            Solids = book.ToSolids(),
            Boxes = book.Boxes,
            Lamps = book.Lamps,
            Props = book.Props,
            Heights = Tops(heights, book.Boxes.Concat(book.Shades)),
            // In a city houses hide more than any hill.
            Hills = land.HidesThings ? Opened(heights, net) : design.Districts.Length > 0 ? Opened(Tops(heights, book.Boxes), net) : new ShadeGrid(),
            Plan = new MatchPlanner(design, net, land).Plan(),
        };
        // Baking takes the whole map, so it needs the model above first; only the pieces are
        // replaced.
        return map with { Pieces = MapLight.Bake(map, design) };
    }

    /// <summary>
    /// Samples the land on a square that reaches 300 m beyond the drivable one: a reach of 800
    /// gives 2200 m a side. Rows run along z and columns along x, with the world's origin at index
    /// side / 2.
    /// </summary>
    private static ShadeGrid Heights(MapDesign design, Land land)
    {
        var side = (int)((design.Reach + 300) * 2 / ShadeGrid.Spacing);
        var tops = new float[side * side];
        // Each row writes only its own cells, so the rows need no lock.
        Parallel.For(0, side, row =>
        {
            for (var column = 0; column < side; column++)
                tops[row * side + column] = land.HeightAt(new Vector2(column - side / 2f, row - side / 2f) * ShadeGrid.Spacing);
        });
        return new ShadeGrid { Side = side, Tops = tops };
    }

    /// <summary>The land with its tunnels as open trenches: a camera in a tunnel must still see out.</summary>
    private static ShadeGrid Opened(ShadeGrid land, RoadNet net)
    {
        const float Room = 12;
        var (side, tops) = (land.Side, (float[])land.Tops.Clone());
        // Lowers the cells within 12 m of each tunnel spot to the height of the road: land at 40
        // over a spot at 12 becomes 12, while a cell at 10 stays. Indices are not clipped, so
        // spots must lie at least that far inside the grid.
        foreach (var section in net.Sections.Where(section => section.IsTunnel))
            foreach (var spot in section.Spots)
                for (var row = Index(spot.Place.Z - Room); row <= Index(spot.Place.Z + Room); row++)
                    for (var column = Index(spot.Place.X - Room); column <= Index(spot.Place.X + Room); column++)
                        tops[row * side + column] = Math.Min(tops[row * side + column], spot.Place.Y);
        return new ShadeGrid { Side = side, Tops = tops };

        int Index(float place) => (int)(place / ShadeGrid.Spacing + side / 2f);
    }

    /// <summary>The land with everything on it that is at least 4 m wide.</summary>
    private static ShadeGrid Tops(ShadeGrid land, IEnumerable<MapBox> boxes)
    {
        var (side, tops) = (land.Side, (float[])land.Tops.Clone());
        foreach (var box in boxes)
        {
            if (Math.Min(box.Size.X, box.Size.Z) < 4) continue;
            // Undoes the box's turn, so that a cell can be compared with half its width and depth
            // along its own axes.
            var turn = Quaternion.Inverse(Maths.FromAngles(0, box.Turn, 0));
            // Half the diagonal of the footprint, which holds the box however it is turned: 6 by 8
            // m gives 5 m.
            var reach = (box.Size with { Y = 0 }).Length() / 2;
            for (var row = Index(box.Center.Z - reach); row <= Index(box.Center.Z + reach) + 1; row++)
                for (var column = Index(box.Center.X - reach); column <= Index(box.Center.X + reach) + 1; column++)
                {
                    // Boxes may stand partly or wholly outside the grid; those cells are skipped.
                    if (column < 0 || row < 0 || column >= side || row >= side) continue;
                    var local = Vector3.Transform(
                        new Vector3((column - side / 2f) * ShadeGrid.Spacing - box.Center.X, 0, (row - side / 2f) * ShadeGrid.Spacing - box.Center.Z), turn);
                    if (MathF.Abs(local.X) <= box.Size.X / 2 && MathF.Abs(local.Z) <= box.Size.Z / 2)
                        tops[row * side + column] = Math.Max(tops[row * side + column], box.Center.Y + box.Size.Y / 2);
                }
        }
        return new ShadeGrid { Side = side, Tops = tops };

        // Rounds down below zero too: -0.4 becomes -1, which the bounds check drops.
        int Index(float place) => (int)MathF.Floor(place / ShadeGrid.Spacing + side / 2f);
    }
}
