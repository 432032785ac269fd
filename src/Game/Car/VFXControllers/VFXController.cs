using Orvo.Game.Car.Looks;

namespace Orvo.Game.Car.VFXControllers;

/// <summary>One effect of a car: an object that is shown while it lasts.</summary>
public abstract class VFXController : Component
{
    /// <summary>Takes on the shape of the car.</summary>
    public MeshRenderer? Hull { get; set; }

    /// <summary>Starting it ends the other effects first.</summary>
    public bool DisableOtherVFX { get; set; } = true;

    /// <summary>It ends when such an effect starts.</summary>
    public bool CanBeDisableByOthers { get; set; } = true;

    public bool Initialized { get; private set; }
    public CarVFX CarVFX { get; private set; } = null!;

    public void Init(CarVFX carVFX, Mesh? vfxMesh)
    {
        CarVFX = carVFX;
        if (Hull is not null) Hull.Mesh = vfxMesh;
        OnInit();
        Initialized = true;
    }

    public virtual void SetActive(bool isActive) => Object.Active = isActive;

    protected virtual void OnInit()
    {
    }
}

/// <summary>Somebody bombs the place where the car is.</summary>
public sealed class BombDamage : VFXController;

/// <summary>The hunted car lost gears to a hit.</summary>
public sealed class FistHit : VFXController;

/// <summary>The car is given the bomb, or becomes the hunter.</summary>
public sealed class GetBomb : VFXController;

public sealed class GetCoin : VFXController;
public sealed class GetCrown : VFXController;
public sealed class GetGear : VFXController;
public sealed class GetGum : VFXController;

public sealed class Nitro : VFXController;

/// <summary>Half a tank of nitro.</summary>
public sealed class Nitro50 : VFXController;
public sealed class NitroCooldown : VFXController;

/// <summary>The car earns more silver for a while.</summary>
public sealed class SilverDuration : VFXController;
public sealed class SilverEnd : VFXController;
public sealed class SilverSteal : VFXController;
public sealed class Slowdown : VFXController;

/// <summary>The car earns more special points for a while.</summary>
public sealed class SpDuration : VFXController;
public sealed class SpEnd : VFXController;
public sealed class SpSteal : VFXController;
