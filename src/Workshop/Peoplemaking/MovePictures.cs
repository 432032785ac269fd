using Orvo.Engine.Animation;
using Orvo.Game.Data;
using Orvo.Game.People;
using Orvo.Game.People.Movement;
using Orvo.Workshop.Carmaking;
using Orvo.Workshop.Drawings;

namespace Orvo.Workshop.Peoplemaking;

/// <summary>
/// Pictures of people in the middle of a gesture, for the lists in which gestures are chosen. Like pictures of cars, they are made only when another
/// thread than the main one asks for them.
/// </summary>
public static class MovePictures
{
    private const int Side = 256;

    /// <summary>At which share of its length a gesture is photographed.</summary>
    private const float Moment = 0.4f;

    /// <summary>Only one gesture at a time is photographed.</summary>
    private static readonly SemaphoreSlim Turn = new(1);

    public static void Register() => Assets.AddFolder("AnimationNew/Outdoor", static path => Get(path.Replace('/', '_')), mayLack: true);

    private static Sprite? Get(string move)
    {
        var file = MadeThings.PathOf("pictures", move, PeopleFile.TextOf("moves") + PeopleFile.TextOf("bodies"), ".png");
        if (KeptPictures.Find(file) is { } known) return known;
        if (!Renderer.IsOn || SynchronizationContext.Current is not null) return null;
        return Loop.Ask(() => Take(move)).GetAwaiter().GetResult() is { } picture ? new Sprite(KeptPictures.Keep(file, picture)) : null;
    }

    private static async Task<Texture?> Take(string move)
    {
        await Turn.WaitAsync();
        // Far below everything that the player sees.
        var booth = new SceneObject("Photo booth");
        booth.Transform.Position = new Vector3(0, -700, 0);
        try
        {
            var figure = CharacterFactory.CreateFigure(booth.Transform);
            figure.Transform.SetParent(booth.Transform);
            // -1: the look is none of those that the player has saved.
            figure.InitForced(new CharacterConfig(-1, new BufferedCharacterConfig()));
            await figure.SetSkin(isNetwork: true, forcedSpawnArmature: false);
            var animator = figure.Object.Get<CharacterComponentHelper>()!.Animator;
            if (animator.Plan?.Find(move) is null) return null;
            var camera = new SceneObject("Camera", booth).Add<Camera>(static made =>
                (made.Enabled, made.Clear, made.BackColor, made.Aspect, made.FieldOfView) = (false, ClearMode.Color, Color.Clear, 1, 31));
            camera.Transform.LocalPosition = new Vector3(0.9f, 1.25f, 3.9f);
            camera.Transform.LookAt(booth.Transform.PointToWorld(new Vector3(0, 0.98f, 0)));
            await PhotoBooth.Introduce(figure.Object, camera, booth);
            animator.Show(move, Moment);
            return await PhotoBooth.Photograph(camera, (Side, Side), booth);
        }
        finally
        {
            booth.Destroy();
            Turn.Release();
        }
    }
}
