using System.Runtime.CompilerServices;
using Orvo.Contract;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Workshop.Drawings;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// Photographs cars for lists and shops, once on each computer, when a picture is first asked for. Call it on another thread than the game's: a new
/// picture takes some frames. Clothes, people's moves and chests are photographed in booths of their own, by the same means.
/// </summary>
internal static class PhotoBooth
{
    /// <summary>For how many seconds the car stays in the booth after a picture, because lists ask for one after the other.</summary>
    private const float Patience = 5;

    /// <summary>How often each pixel is taken, for smooth edges.</summary>
    private const int Samples = 4;

    /// <summary>How many new corners can be drawn in one frame without holding it up.</summary>
    private const int CornersInFrame = 8000;

    private static readonly SkyLook Studio = SkyLook.Studio with { SunHeading = 60, SunHeight = 38, SunStrength = 2.8f, Fill = 1.5f };

    /// <summary>Only one picture is taken at a time, so that the game does not stutter.</summary>
    private static readonly SemaphoreSlim Turn = new(1);

    /// <summary>Meshes that the graphics card has drawn before: only new ones are slow to draw.</summary>
    private static readonly ConditionalWeakTable<Mesh, Mesh> Known = [];

    /// <summary>The car that stands in the booth.</summary>
    private static CarSkin? sitter;
    /// <summary>The look and the occasion for which it was built.</summary>
    private static (CarLook Look, string Occasion)? guise;
    private static double leavesAt;

    /// <param name="file">Where the picture is kept.</param>
    /// <param name="pose">Changes the car in the booth and aims the camera, whose shape is that of the picture.</param>
    /// <param name="occasion">Pictures of the same occasion may use one car, which comes to each as the one before has left it.</param>
    public static Sprite? Get(string file, CarLook look, (int Width, int Height) size, Action<CarSkin, Camera> pose, string occasion = "")
    {
        if (KeptPictures.Find(file) is { } known) return known;
        // The main loop takes the picture, so a caller on the main loop would wait for itself for ever: it gets none.
        if (!Renderer.IsOn || SynchronizationContext.Current is not null) return null;
        var taken = Loop.Ask(() => Take(look, occasion, size, pose));
        return new Sprite(KeptPictures.Keep(file, taken.GetAwaiter().GetResult()));
    }

    private static async Task<Texture> Take(CarLook look, string occasion, (int Width, int Height) size, Action<CarSkin, Camera> pose)
    {
        await Turn.WaitAsync();
        try
        {
            var car = await Invite(look, occasion);
            var booth = car.Transform.Parent!.Object;
            var camera = new SceneObject("Camera", booth).Add<Camera>(static made =>
                (made.Enabled, made.Clear, made.BackColor) = (false, ClearMode.Color, Color.Clear));
            camera.Aspect = (float)size.Width / size.Height;
            car.Object.Active = true;
            try
            {
                pose(car, camera);
                await Introduce(car.Object, camera, booth);
                return await Photograph(camera, size, booth);
            }
            finally
            {
                car.Object.Active = false;
                camera.Object.Destroy();
            }
        }
        finally
        {
            leavesAt = Clock.RealTime + Patience;
            Turn.Release();
        }
    }

    /// <summary>
    /// Draws a few new parts in each frame: the graphics card is slow with meshes that it has not drawn before, and all of them at once would hold
    /// up the game.
    /// </summary>
    internal static async Task Introduce(SceneObject thing, Camera camera, SceneObject booth)
    {
        var parts = thing.GetInChildren<MeshRenderer>().Where(static part => part.Enabled).ToArray();
        var newParts = parts.Where(static part => part.Mesh is { } mesh && !Known.TryGetValue(mesh, out _)).ToArray();
        if (newParts.Length == 0) return;
        foreach (var part in parts) part.Enabled = false;
        // These pictures are thrown away: a small one will do.
        using var scrap = new RenderTexture(64, 36) { Samples = Samples };
        camera.Target = scrap;
        try
        {
            // An empty picture first: it prepares the booth's own sky.
            await Draw(newParts[..0]);
            var (first, corners) = (0, 0);
            for (var i = 0; i < newParts.Length; i++)
            {
                corners += newParts[i].Mesh!.Positions.Length;
                if (corners < CornersInFrame && i < newParts.Length - 1) continue;
                await Draw(newParts[first..(i + 1)]);
                (first, corners) = (i + 1, 0);
            }
        }
        finally
        {
            foreach (var part in parts) part.Enabled = true;
        }

        async Task Draw(MeshRenderer[] some)
        {
            foreach (var part in some) part.Enabled = true;
            Lighten(booth, camera.Render);
            foreach (var part in some)
            {
                part.Enabled = false;
                Known.AddOrUpdate(part.Mesh!, part.Mesh!);
            }
            // The rest waits for the next frame.
            await Task.Yield();
        }
    }

    /// <summary>The car for a picture: the one that still stands in the booth, if it will do, or a new one.</summary>
    private static async Task<CarSkin> Invite(CarLook look, string occasion)
    {
        if (sitter.Alive() is { } here && guise == (look, occasion)) return here;
        sitter.Alive()?.Transform.Parent!.Object.Destroy();
        (sitter, guise) = (null, (look, occasion));
        // A scene that ends takes a half-built car with it, which is then built again in the next scene.
        while (true)
        {
            var scene = Scenes.Active;
            try
            {
                return sitter = await Build(look);
            }
            catch (InvalidOperationException) when (scene != Scenes.Active)
            {
                Log.Info($"{look.Model} is built again for its picture, in the next scene.");
            }
        }
    }

    private static async Task<CarSkin> Build(CarLook look)
    {
        // The booth stands far below everything that the player sees, and stays when he goes elsewhere meanwhile.
        var booth = new SceneObject("Photo booth");
        booth.Survive();
        booth.Transform.Position = new Vector3(0, -600, 0);
        try
        {
            var car = new SceneObject(look.Model, booth) { Active = false }.Add<CarSkin>();
            car.HasShade = false;
            car.Choose(look);
            await car.SetSkin(useAsync: true, redrawVinyls: true);
            booth.Add<Dismantler>();
            return car;
        }
        catch
        {
            booth.Destroy();
            throw;
        }
    }

    internal static async Task<Texture> Photograph(Camera camera, (int Width, int Height) size, SceneObject booth)
    {
        using var film = new RenderTexture(size.Width, size.Height) { Samples = Samples };
        camera.Target = film;
        Lighten(booth, camera.Render);
        // The graphics card draws the picture while the next frame goes on.
        await Task.Yield();
        return film.Develop();
    }

    /// <summary>Draws a picture with the booth's own light alone.</summary>
    private static void Lighten(SceneObject booth, Action draw)
    {
        var others = Scenes.All<Light>().Where(static other => other.Enabled).ToArray();
        foreach (var other in others) other.Enabled = false;
        var sky = booth.GetOrAdd<Sky>();
        (sky.Look, sky.Enabled) = (Studio, true);
        try
        {
            draw();
        }
        finally
        {
            sky.Enabled = false;
            foreach (var other in others) other.Enabled = true;
        }
    }

    /// <summary>Takes the booth down when nobody has wanted a picture of its car for a while.</summary>
    private sealed class Dismantler : Component
    {
        protected override void OnFrame()
        {
            if (Turn.CurrentCount > 0 && Clock.RealTime > leavesAt) Object.Destroy();
        }
    }
}
