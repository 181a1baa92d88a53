namespace Engine.Entities;

// The groups that every world runs in a frame, in their order. A game adds its own groups and systems to these.

/// <summary>A group that the world runs itself, once per frame.</summary>
public abstract class RootGroup : SystemGroup;

/// <summary>First in each frame: sets up what was created since the last one.</summary>
public sealed class InitializationGroup : RootGroup;

/// <summary>Second in each frame: runs the ticks that are due, and what follows from them.</summary>
public sealed class SimulationGroup : RootGroup;

/// <summary>Last in each frame: shows the world and plays its sounds.</summary>
[RunsIn(WorldKind.Presentation | WorldKind.Client)]
public sealed class PresentationGroup : RootGroup;

/// <summary>Before any tick: reads the player's controls.</summary>
[InGroup<SimulationGroup>]
[Before<PredictedGroup>]
public sealed class GatherInputGroup : SystemGroup;

/// <summary>Once per tick: everything that a client predicts and a server decides.</summary>
[InGroup<SimulationGroup>]
public sealed class PredictedGroup : SystemGroup;

/// <summary>First in a tick: turns recorded commands into the input of this tick.</summary>
[InGroup<PredictedGroup>(First = true)]
public sealed class InputCommandGroup : SystemGroup;

/// <summary>The main part of a tick, with a fixed time step.</summary>
[InGroup<PredictedGroup>]
public sealed class PredictedFixedStepGroup : SystemGroup;

/// <summary>First in the fixed step: moves bodies, updates the collision world, and finds contacts.</summary>
[InGroup<PredictedFixedStepGroup>(First = true)]
public sealed class PhysicsGroup : SystemGroup;

/// <summary>Moves bodies, before the collision world is updated.</summary>
[InGroup<PhysicsGroup>(First = true)]
public sealed class BeforePhysicsGroup : SystemGroup;

/// <summary>For systems that search the collision world as soon as it is up to date.</summary>
[InGroup<PhysicsGroup>(Last = true)]
public sealed class AfterPhysicsGroup : SystemGroup;

/// <summary>Each frame, after the ticks: computes world transforms from those of the parents, and blends the last two
/// ticks for the picture.</summary>
[InGroup<SimulationGroup>]
[After<PredictedGroup>]
public sealed class TransformGroup : SystemGroup;

/// <summary>Near the end of each frame: loads and unloads scenes and levels.</summary>
[InGroup<SimulationGroup>(Last = true)]
public sealed class LateSimulationGroup : SystemGroup;
