using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car.VFXControllers;

/// <summary>One effect of a car: an object that is shown while the effect lasts. Its visible parts are made when they are first needed.</summary>
public abstract class VFXController(bool endsOthers = true) : Component
{
    private bool isBuilt;

    /// <summary>The simple shape of the whole car.</summary>
    public Mesh? Shape { get; private set; }

    /// <summary>What the effect draws round the whole car: the <see cref="Shape"/>, or a bubble. Not every effect has one.</summary>
    internal MeshRenderer? Hull { get; set; }

    /// <summary>Starting it ends the other effects first.</summary>
    public bool DisableOtherVFX { get; set; } = endsOthers;

    /// <summary>
    /// This effect ends when one with <see cref="DisableOtherVFX"/> starts, but a shield stays as long as nobody may hit the car. False for the mark that a
    /// mini game puts on a car.
    /// </summary>
    public bool CanBeDisableByOthers { get; set; } = true;

    public bool Initialized { get; private set; }
    public CarVFX CarVFX { get; private set; } = null!;

    public void Init(CarVFX carVFX, Mesh? vfxMesh) => (CarVFX, Shape, Initialized) = (carVFX, vfxMesh, true);

    public virtual void SetActive(bool isActive)
    {
        if (isActive) Build();
        Object.Active = isActive;
    }

    /// <summary>The hull, made if need be: it gets its colour before it is first shown.</summary>
    protected MeshRenderer Skin
    {
        get
        {
            Build();
            return Hull!;
        }
    }

    private void Build()
    {
        if (isBuilt) return;
        isBuilt = true;
        EffectLooks.Build(this);
    }
}

/// <summary>A bomb from the sky has caught the car.</summary>
public sealed class BombDamage : VFXController;

/// <summary>The hunted car lost gears to a hit.</summary>
public sealed class FistHit : VFXController;

/// <summary>The car is given the bomb, or becomes the hunter.</summary>
public sealed class GetBomb : VFXController;

/// <summary>The car has got a star, a treat or something else that counts at once.</summary>
public sealed class GetCoin() : VFXController(endsOthers: false);
public sealed class GetCrown : VFXController;
public sealed class GetGear() : VFXController(endsOthers: false);

/// <summary>Nothing in the game shows it.</summary>
public sealed class GetGum() : VFXController(endsOthers: false);

/// <summary>A pickup has filled the tank of nitro, or makes the car faster for a while. Burning nitro does not show it.</summary>
public sealed class Nitro() : VFXController(endsOthers: false);

/// <summary>Half a tank of nitro.</summary>
public sealed class Nitro50() : VFXController(endsOthers: false);

/// <summary>In spite of its name: a pickup fills the tank of nitro little by little.</summary>
public sealed class NitroCooldown : VFXController;

/// <summary>The car carries a bonus, and earns silver if it keeps it until the time is over.</summary>
public sealed class SilverDuration : VFXController;

/// <summary>Another player's car has earned the silver of a bonus.</summary>
public sealed class SilverEnd : VFXController;

/// <summary>Another car has taken over this car's bonus.</summary>
public sealed class SilverSteal : VFXController;

/// <summary>Another player's pickup slows the car down.</summary>
public sealed class Slowdown : VFXController;

/// <summary>The car carries a bonus, and earns special points if it keeps it until the time is over.</summary>
public sealed class SpDuration : VFXController;

/// <summary>Nothing in the game shows it.</summary>
public sealed class SpEnd : VFXController;

/// <summary>Another car has taken over this car's bonus of special points.</summary>
public sealed class SpSteal : VFXController;
