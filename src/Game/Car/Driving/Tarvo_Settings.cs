namespace Orvo.Game.Car.Driving;

/// <summary>How driving works for every car: input, assistance and effects. A value in content/Tarvo Assets replaces the one given here.</summary>
public sealed class Tarvo_Settings
{
    public enum BehaviorType { Simulator, Racing, SemiArcade, Drift, Fun, Custom }

    public enum ControllerType { Keyboard, Mobile, Gamepad, Custom }

    /// <summary>What steers: on-screen buttons, tilting, an on-screen wheel, or keyboard and gamepad, which are called Joystick here.</summary>
    public enum MobileController { TouchScreen, Gyro, SteeringWheel, Joystick }

    private static Tarvo_Settings? instance;

    public static Tarvo_Settings Instance => instance ??= Assets.Load<Tarvo_Settings>("Tarvo Assets/Tarvo_Settings") ?? new Tarvo_Settings();

    /// <summary>Radians per second.</summary>
    public float maxAngularVelocity = 6;
    /// <summary>A wheel's mass follows that of its car.</summary>
    public bool useFixedWheelColliders = true;
    /// <summary>What the player drives with. The on-screen controls set it; nothing reads it.</summary>
    public ControllerType controllerType = ControllerType.Keyboard;

    /// <summary>A desktop drives by keyboard and gamepad until the player chooses otherwise.</summary>
    public MobileController mobileController = MobileController.Joystick;
    /// <summary>Without it the player shifts by hand, but only while he drives by keys: with a gamepad or by touch the car always shifts itself.</summary>
    public bool useAutomaticGear = true;
    public bool runEngineAtAwake = true;

    /// <summary>Braking to a stand goes on into reverse. Otherwise that takes a new press of the brake.</summary>
    public bool autoReverse;
    /// <summary>The log tells each change of gear.</summary>
    public bool useTelemetry;

    /// <summary>How fast a held pedal or button goes down, per second.</summary>
    public float UIButtonSensitivity = 3;
    /// <summary>How fast a released one comes up.</summary>
    public float UIButtonGravity = 5;
    public float gyroSensitivity = 2;

    /// <summary>Things on this layer never count as hiding the car from the driving camera. None by default.</summary>
    public string TarvoLayer = "";
    public bool dontUseAnyParticleEffects;
    /// <summary>Nothing reads it: the body of a car leans without a joint.</summary>
    public bool dontUseChassisJoint = true;
    public float maxWindSoundVolume = 0.1f;

    // Clips by their path.
    public string windClip = "Cars/Wind";
    public string turboClip = "Cars/Turbo";
    public string engineStartClip = "Cars/Start";
}
