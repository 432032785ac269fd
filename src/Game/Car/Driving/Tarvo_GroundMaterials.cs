using System.Text.Json.Serialization;
using Orvo.Engine.Physics;

namespace Orvo.Game.Car.Driving;

/// <summary>
/// The kinds of ground that wheels know. A kind's place in the table is its index everywhere: grip, marks, dust and sound.
/// The first also stands for every surface that is not listed.
/// </summary>
public sealed class Tarvo_GroundMaterials
{
    private static Tarvo_GroundMaterials? instance;

    public static Tarvo_GroundMaterials Instance =>
        instance ??= Assets.Load<Tarvo_GroundMaterials>("Tarvo Assets/Tarvo_GroundMaterials")
            ?? throw new InvalidDataException("The table of grounds is missing.");

    public GroundMaterial[] groundMaterials = [];

    /// <summary>What some grounds become while snow lies on them. They keep their names and their places in the list.</summary>
    public GroundMaterial[] snowy = [];

    /// <summary>It has rained: tyres hiss on asphalt, and hold as well as ever.</summary>
    [JsonIgnore] public bool AreStreetsWet { get; set; }

    /// <summary>Lays snow on the grounds, or takes it away again.</summary>
    public void ExchangeWithSnow()
    {
        for (var i = 0; i < snowy.Length; i++)
        {
            var at = Array.FindIndex(groundMaterials, ground => ground.surface == snowy[i].surface);
            (groundMaterials[at], snowy[i]) = (snowy[i], groundMaterials[at]);
        }
    }

    public int IndexOf(Surface? surface)
    {
        for (var i = 0; i < groundMaterials.Length; i++)
            if (groundMaterials[i].groundMaterial == surface) return i;
        return 0;
    }
}

/// <summary>How one kind of ground holds, drags and looks when wheels run over it.</summary>
public sealed class GroundMaterial
{
    private Surface? known;

    /// <summary>The name of the surface that colliders of this ground have.</summary>
    public string surface = "";

    /// <summary>How well tyres grip here, compared with dry asphalt.</summary>
    public float forwardStiffness = 1;
    public float sidewaysStiffness = 1;
    /// <summary>How much the car helps its driver against slides here. On loose ground one drives by sliding, and gas alone brings the tail round.</summary>
    public float assistance = 1;
    /// <summary>The slip from which tyres smoke.</summary>
    public float slip = 0.25f;
    /// <summary>How much the ground brakes a rolling wheel, in newton metres for each radian per second.</summary>
    public float damp = 1;

    public bool useSkidmarks;
    public float skidmarksIntensityMult = 1;
    /// <summary>A rolling wheel leaves marks even without slipping.</summary>
    public bool SkidmarksDrawAlways;
    public bool skidmarksWidthRandomizing;
    public float skidmarksWidthRandAmount = 0.1f;

    public Tarvo_GroundParticlesConfig particlesConfig = new();

    /// <summary>Rough ground: the wheels bump up and down.</summary>
    public bool applyRandomForce;
    /// <summary>Metres at 300 revolutions a minute.</summary>
    public float randomForceAmount = 0.008f;
    /// <summary>Seconds between bumps of a slow wheel; fast wheels bump more often.</summary>
    public float randomForceInterval = 0.03f;

    /// <summary>Roads and squares, also under snow.</summary>
    [JsonIgnore] public bool IsPaved => surface is "Asphalt" or "WetAsphalt" or "Concrete";

    [JsonIgnore] public Surface groundMaterial => known ??= Surface.Named(surface);
}

/// <summary>The smoke and the debris that wheels throw up on a ground.</summary>
public sealed class Tarvo_GroundParticlesConfig
{
    public bool useCloudParticles;
    public Color cloudPartsColor = Color.White;
    /// <summary>Particles a metre.</summary>
    public float cloudPartsEmisRate = 10;
    public float cloudPartsLifetime = 2;
    public float cloudPartsStartSize = 0.2f;
    /// <summary>Loose ground: dust rises under gas, even if the tyre does not slide.</summary>
    public bool cloudPartsEmitAlways;
    public bool useGroundParticles;
    public Color groundPartsColor = Color.White;
    public float groundPartsEmisRate = 10;
    public float groundPartsLifetime = 2;
    public float groundPartsStartSize = 0.2f;
}
