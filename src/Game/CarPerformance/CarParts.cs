namespace Orvo.Game.CarPerformance;

/// <summary>The instruments in front of a driver.</summary>
public partial class Dashboard : Component;

/// <summary>The voice of a car's exhaust pipes.</summary>
public partial class ExhaustController : Component;

/// <summary>Light or shadow below a car.</summary>
public partial class ProjectorInstance : Component;

/// <summary>Hands what the engine does to its sound.</summary>
public partial class Tarvo_RES_camera : Component;
