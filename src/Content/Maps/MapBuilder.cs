/*
 * Turns a design into a finished map by handing shared collectors from one builder to the next.
 * The road mesher gets the pavement and the mesh book first, the ground builder gets both along
 * with a new floor, and the dresser and the roadside then work with that land and floor. The book
 * is read last, after the builders have run.
 */
namespace Orvo.Content.Maps;

/// <summary>Makes a map out of its design: roads first, then the ground between them, then everything that stands there.</summary>
internal static class MapBuilder
{
    public static MapModel Build(MapDesign design)
    {
        var net = new RoadNet(design.Roads);
        var pavement = new Pavement();
        var book = new MeshBook(design.Reach);
        new RoadMesher(net, pavement, book).Build();
        var land = Land.Create(design, new RoadField(net));
        var floor = new Floor();
        new GroundBuilder(design, net, land, pavement, book, floor).Build();
        var dresser = new Dresser(design, net, land, floor, book);
        new Roadside(net, land, floor, book, dresser).Build();
        dresser.Dress();
        return new MapModel
        {
            Pieces = book.ToPieces(),
            Solids = book.ToSolids(),
            Boxes = book.Boxes,
            Lamps = book.Lamps,
            Props = book.Props,
            Heights = Tops(design, land),
            Plan = new MatchPlan(),
        };
    }

    private static ShadeGrid Tops(MapDesign design, Land land)
    {
        var side = (int)((design.Reach + 300) * 2 / ShadeGrid.Spacing);
        var tops = new float[side * side];
        // Each row writes only its own stretch of the array, so the rows need no lock. Samples
        // centre on the origin: with side 10, columns run from -5 to 4 spacings.
        Parallel.For(0, side, row =>
        {
            for (var column = 0; column < side; column++)
                tops[row * side + column] = land.HeightAt(new Vector2(column - side / 2f, row - side / 2f) * ShadeGrid.Spacing);
        });
        return new ShadeGrid { Side = side, Tops = tops };
    }
}
