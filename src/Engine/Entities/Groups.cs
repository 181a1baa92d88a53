namespace Engine.Entities;

// The frame of every world, from first to last. A game hangs its own groups and systems in here.

/// <summary>A group that has its turn once a frame, on its own.</summary>
public abstract class RootGroup : SystemGroup;

/// <summary>Each frame, first: set-up of what came into being since the last one.</summary>
public sealed class InitializationGroup : RootGroup;

/// <summary>Each frame: the ticks that are due, and what follows from them.</summary>
public sealed class SimulationGroup : RootGroup;

/// <summary>Each frame, last: what is seen and heard.</summary>
[RunsIn(WorldKind.Presentation | WorldKind.Client)]
public sealed class PresentationGroup : RootGroup;

/// <summary>Before any tick: the player's controls are read.</summary>
[InGroup<SimulationGroup>]
[Before<PredictedGroup>]
public sealed class GatherInputGroup : SystemGroup;

/// <summary>Once a tick: all that a client predicts and a server decides.</summary>
[InGroup<SimulationGroup>]
public sealed class PredictedGroup : SystemGroup;

/// <summary>First in a tick: recorded commands become the input of this tick.</summary>
[InGroup<PredictedGroup>(First = true)]
public sealed class InputCommandGroup : SystemGroup;

/// <summary>The simulation proper, with a fixed step.</summary>
[InGroup<PredictedGroup>]
public sealed class PredictedFixedStepGroup : SystemGroup;

/// <summary>First in the fixed step: bodies are moved, the collision world is brought up to date, contacts are found.</summary>
[InGroup<PredictedFixedStepGroup>(First = true)]
public sealed class PhysicsGroup : SystemGroup;

/// <summary>What moves bodies, before the collision world of the tick is made.</summary>
[InGroup<PhysicsGroup>(First = true)]
public sealed class BeforePhysicsGroup : SystemGroup;

/// <summary>What asks the collision world of the tick as soon as it is there.</summary>
[InGroup<PhysicsGroup>(Last = true)]
public sealed class AfterPhysicsGroup : SystemGroup;

/// <summary>Each frame, after the ticks: places follow from parents, and the picture between two ticks is blended.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
public sealed class TransformGroup : SystemGroup;

/// <summary>Each frame, near its end: scenes and levels.</summary>
[InGroup<SimulationGroup>(Last = true)]
public sealed class LateSimulationGroup : SystemGroup;
