namespace Orvo.Engine.Ui;

/// <summary>How a control answers the hand that works it. The game gives each its sound.</summary>
public enum Feel { Click, Choose, Step, Back }

/// <summary>Nothing on this object and below it answers with a sound.</summary>
public sealed class Hush : Component;
