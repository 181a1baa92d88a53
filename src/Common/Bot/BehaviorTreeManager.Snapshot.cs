using Engine.Rendering;

namespace Pexa.Common.Bot;

/// <param name="Velocity">The velocity that the character steers; it doesn't include the dash of an attack.</param>
/// <param name="IsCarried">Whether the character stands on something that moves, or hangs on it.</param>
/// <param name="IsRiding">Whether the character rides on a rope or a rail.</param>
/// <param name="State">The name of the state that the character's machine is in.</param>
public readonly record struct CharacterMotion(
    Vector3 Velocity,
    bool IsGrounded,
    bool IsCarried,
    bool IsRiding,
    string State = ""
);

/// <summary>The snapshot of the world in this tick, and the bots' decisions. All keys are characters unless said
/// otherwise.</summary>
partial class BehaviorTreeManager
{
    /// <summary>Maximum number of remembered input times.</summary>
    const int MaxLastInputs = 25;

    /// <summary>Positions of everything that a task can go to: characters, checkpoints, dispensers and so on.</summary>
    public Dictionary<Entity, Vector3> AllPositions { get; } = new(64);
    public Dictionary<Entity, Vector3> CharacterPositions { get; } = new(12);
    public Dictionary<Entity, Entity> CharacterToTeam { get; } = new(12);
    public Dictionary<Entity, Quaternion> CharacterRotations { get; } = new(12);
    public Dictionary<Entity, CharacterMotion> CharacterMotions { get; } = new(12);
    public List<VincibleCharacter> VincibleCharacterPositions { get; } = new(12);
    public Dictionary<Entity, Vector3> VincibleCharacterPositionsAsDictionary { get; } = new(12);
    public Dictionary<Entity, Vector3> DispenserPositions { get; } = new(32);
    public Dictionary<Entity, Vector3> CollectablePositions { get; } = new(32);
    public Dictionary<Entity, Vector3> SpawnPositions { get; } = new(32);

    /// <summary>Positions of the level objects that are triggered by hitting them.</summary>
    public Dictionary<Entity, Vector3> SwitchPositions { get; } = new(8);
    public Dictionary<Entity, bool> CharacterHoldPickup { get; } = new(12);
    public Dictionary<Entity, ItemType> PickupHeldByCharacter { get; } = new(12);

    /// <summary>The checkpoint that each character has to reach next.</summary>
    public Dictionary<Entity, Entity> RaceCheckpoints { get; } = new(12);
    public GameMode CurrentGameMode { get; set; }

    /// <summary>True while players are still joining or the countdown runs.</summary>
    public bool IsBeforeStart { get; set; }

    /// <summary>The character that a developer is inspecting.</summary>
    public Entity DebugEntity { get; set; }

    /// <summary>Draws where the bots are heading; null while nobody is debugging.</summary>
    public DebugLines? DebugLines { get; set; }

    public Dictionary<Entity, Input.Input> Inputs { get; } = new(12);
    public Dictionary<Entity, int> InputsPriority { get; } = new(12);

    /// <summary>Time in seconds at which each character last had any input.</summary>
    public Dictionary<Entity, float> LastTimeInput { get; } = new(MaxLastInputs);

    /// <summary>Sets a character's input for this tick. If several tasks set one, the highest priority counts, and of
    /// equal priorities the last.</summary>
    public void SetInput(Entity character, in Input.Input input, int priority)
    {
        if (InputsPriority.TryGetValue(character, out var known) && priority < known)
            return;
        InputsPriority[character] = priority;
        Inputs[character] = input;
    }

    public Dictionary<Entity, Input.Input> GetInputs() => Inputs;

    public static bool IsZeroInput(in Input.Input input) => input.Direction == Vector2.Zero && input.Buttons == 0;

    /// <summary>Records the time for each character that has any input in this tick.</summary>
    public void InputIsApplying()
    {
        foreach (var (character, input) in Inputs)
            if (!IsZeroInput(input))
                LastTimeInput[character] = Time;
    }

    /// <summary>Clears the snapshot and the decisions of the last tick.</summary>
    public void Clear()
    {
        AllPositions.Clear();
        CharacterPositions.Clear();
        CharacterRotations.Clear();
        CharacterMotions.Clear();
        VincibleCharacterPositions.Clear();
        VincibleCharacterPositionsAsDictionary.Clear();
        DispenserPositions.Clear();
        CollectablePositions.Clear();
        SpawnPositions.Clear();
        SwitchPositions.Clear();
        AvoidedGround.Clear();
        CharacterHoldPickup.Clear();
        PickupHeldByCharacter.Clear();
        Inputs.Clear();
        InputsPriority.Clear();
        RaceCheckpoints.Clear();
        Pathfinder.Clear();
        if (LastTimeInput.Count >= MaxLastInputs)
            LastTimeInput.Clear();
    }
}
