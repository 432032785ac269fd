using Orvo.Contract;
using Orvo.Engine.Physics;
using Orvo.Game.Match;
using Orvo.Game.Match.Party;
using Orvo.Game.Match.Props;

namespace Orvo.Game.World.Playthings;

/// <summary>A wall of snow blocks, as children build them. Whoever drives through it sends them flying; a while later it stands again.</summary>
[OnMaps("snow fort", GameType.FreeRoam)]
public sealed class SnowFortDesign : MapThing
{
    private const int Rows = 3, Longest = 6;
    private const float Weight = 16, Gap = 0.02f, Sight = 160;
    private static readonly Vector3 Size = new(1.2f, 0.6f, 0.7f);

    protected override void Build(SceneObject thing)
    {
        for (var row = 0; row < Rows; row++)
            for (var i = 0; i < Longest - row; i++)
            {
                var block = new SceneObject("Snow block", thing);
                block.Transform.LocalPosition = new Vector3((i - (Longest - row - 1) / 2f) * (Size.X + Gap), row * (Size.Y + Gap) + Gap, 0);
                PartyLooks.Put(block, "SnowBlock").Levels = [new DetailLevel(Sight, null)];
                block.Add<BoxCollider>(static box => (box.Size, box.Center, box.Surface) = (Size, Size.Y / 2 * Vector3.UnitY, Surface.Named("Snow")));
                block.Add<Body>(static body => (body.Mass, body.CenterOfMass) = (Weight, Size.Y / 2 * Vector3.UnitY));
                block.Add<VelocityDisableOnCollision>();
                block.Add<Tumbler>();
                // A reset time of 0: no block returns by itself, because the stack puts all of them back at once.
                block.Add<CollisionHandler>(static hit => (hit.ResetTime, hit.CrashSound) = (0, false));
                block.Add<Splinters>(static made => made.Material = "Snow");
            }
        thing.Add<Stack>();
    }
}

/// <summary>
/// Puts all stacked blocks back at once, some time after the last hit. A block that returned alone would fall on the others and hit them, and so on for
/// ever.
/// </summary>
public sealed class Stack : Component
{
    private const float SecondsToReturn = 10;

    /// <summary>Metres by which any block may have moved before the stack counts as hit.</summary>
    private const float Slack = 0.1f;

    private CollisionHandler[] things = [];
    private IDisposable? returning;

    protected override void OnStart()
    {
        things = [.. Object.GetInChildren<CollisionHandler>()];
        foreach (var thing in things)
        {
            thing.OnLowVelocity += ReturnLater;
            thing.OnHighVelocity += ReturnLater;
        }
    }

    private void ReturnLater()
    {
        returning?.Dispose();
        returning = After(SecondsToReturn, Return);
    }

    private void Return()
    {
        if (Array.TrueForAll(things, static thing => thing.StandsWithin(Slack))) return;
        if (!Array.TrueForAll(things, static thing => thing.IsClear))
        {
            ReturnLater();
            return;
        }
        foreach (var thing in things) thing.ResetForced();
        foreach (var thing in things) thing.Object.Get<Body>()!.Sleep();
    }
}

/// <summary>Puts a thing to rest at its first contact, so that a stack stands still until somebody hits it.</summary>
public sealed class VelocityDisableOnCollision : Component
{
    private Body _rigidbody = null!;
    private bool _wasDisabled;

    protected override void OnWake() => _rigidbody = Object.Get<Body>()!;

    protected override void OnContact(in Contact contact)
    {
        if (_wasDisabled) return;
        _wasDisabled = true;
        _rigidbody.Sleep();
    }
}
