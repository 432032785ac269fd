using Orvo.Contract;
using Orvo.Game.Car;
using Orvo.Game.Car.Looks;
using Orvo.Game.Data;
using Orvo.Game.Garage.Showroom;
using Orvo.Workshop.Drawings;

namespace Orvo.Workshop.Carmaking;

/// <summary>
/// Pictures of whole cars for lists and shops. Each is photographed from the car itself when it is first asked for, and then kept. Ask for them
/// beside the game: a picture that is not there yet takes some frames.
/// </summary>
internal static class CarPortraits
{
    private const int Width = 640, Height = 360;
    private static readonly (float Heading, float Height, float Distance) View = (35, 9, 14);

    private static readonly SkyLook Light = SkyLook.Studio with { SunHeading = 60, SunHeight = 38, SunStrength = 2.8f, Fill = 1.5f };

    /// <summary>One at a time, so that nobody feels it.</summary>
    private static readonly SemaphoreSlim Booth = new(1);

    public static void Register()
    {
        Assets.AddFolder("renderings", static model => CarList.All.Any(car => car.Id == model) ? Get(model, model, StockTuning.Of(model)) : null);
        Assets.AddFolder("renderingsForPacks", static id => Pack(id.ToLowerInvariant()));
        Assets.AddFolder("renderingsForBundle", static id => OrvoSettings.Economy.Product(id)?.CarPack is { } pack ? Pack(pack) : null);
    }

    private static Sprite? Pack(string id) => OrvoSettings.Economy.Pack(id) is { } pack ? Get(id, pack.GetCarId(), StockTuning.Of(pack)) : null;

    private static Sprite? Get(string name, string model, CarInstanceTuning tuning)
    {
        var file = MadeThings.PathOf("pictures", name, CarWorkshop.DesignText(model) + ContractJson.Write(tuning), ".png");
        if (KeptPictures.Find(file) is { } known) return known;
        // Only the main loop has a brush; it must not wait for itself.
        if (!Renderer.IsOn || SynchronizationContext.Current is not null || CarSpawner.ReadCarConfig(model) is null) return null;
        var taken = new TaskCompletionSource<Texture>(TaskCreationOptions.RunContinuationsAsynchronously);
        Loop.Post(async () =>
        {
            try
            {
                taken.SetResult(await Insist(model, tuning));
            }
            catch (Exception fault)
            {
                taken.SetException(fault);
            }
        });
        return new Sprite(KeptPictures.Keep(file, taken.Task.GetAwaiter().GetResult()));
    }

    // A scene that ends takes along what is half built in it.
    private static async Task<Texture> Insist(string model, CarInstanceTuning tuning)
    {
        while (true)
        {
            var scene = Scenes.Active;
            try
            {
                return await Take(model, tuning);
            }
            catch (InvalidOperationException) when (scene != Scenes.Active)
            {
                Log.Info($"The picture of {model} is taken again in the next scene.");
            }
        }
    }

    private static async Task<Texture> Take(string model, CarInstanceTuning tuning)
    {
        await Booth.WaitAsync();
        // Far below everything that the player sees; he may go elsewhere meanwhile.
        var booth = new SceneObject("Photo booth");
        booth.Survive();
        booth.Transform.Position = new Vector3(0, -600, 0);
        try
        {
            var car = new SceneObject(model, booth).Add<CarSkin>();
            car.Become(model);
            car.HasShade = false;
            car.SetTuningInfoFromServer(tuning, fromPack: true);
            await car.SetSkin(useAsync: true, redrawVinyls: true);
            var camera = new SceneObject("Camera", booth).Add<Camera>(static made =>
                (made.Enabled, made.Clear, made.BackColor) = (false, ClearMode.Color, Color.Clear));
            camera.Aspect = (float)Width / Height;
            CarFraming.Aim(camera, car.CarConfig.triggerTRS, View, booth.Transform.Position);
            return Photograph(camera, booth);
        }
        finally
        {
            booth.Destroy();
            Booth.Release();
        }
    }

    /// <summary>For one picture the booth's own light is the only one.</summary>
    private static Texture Photograph(Camera camera, SceneObject booth)
    {
        var others = Scenes.All<Light>().Cast<Component>().Concat(Scenes.All<ReflectionProbe>()).Where(static other => other.Enabled).ToArray();
        foreach (var other in others) other.Enabled = false;
        var sky = booth.Add<Sky>(made => made.Look = Light);
        try
        {
            return Renderer.Photograph(camera, Width, Height);
        }
        finally
        {
            sky.Enabled = false;
            foreach (var other in others) other.Enabled = true;
        }
    }
}
