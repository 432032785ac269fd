namespace Orvo.Game.Vehicle;

/// <summary>A flame at the end of an exhaust pipe.</summary>
public partial class Tarvo_Exhaust : Component;
