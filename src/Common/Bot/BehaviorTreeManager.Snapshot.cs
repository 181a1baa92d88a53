using Engine.Rendering;

namespace Pexa.Common.Bot;

/// <param name="Velocity">What it steers by itself: the dash of an attack is no part of it.</param>
/// <param name="IsCarried">It stands on something that moves, or hangs on it.</param>
/// <param name="IsRiding">It is on a rope or a rail.</param>
public readonly record struct CharacterMotion(Vector3 Velocity, bool IsGrounded, bool IsCarried, bool IsRiding);

/// <summary>What is so in this tick, and what the bots want. All keys are characters unless said otherwise.</summary>
partial class BehaviorTreeManager
{
    /// <summary>More than this many last inputs are not kept.</summary>
    const int MaxLastInputs = 25;

    /// <summary>All that a task may go to: characters, checkpoints, whatever offers something.</summary>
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

    /// <summary>Objects of the level that a blow sets off.</summary>
    public Dictionary<Entity, Vector3> SwitchPositions { get; } = new(8);
    public Dictionary<Entity, bool> CharacterHoldPickup { get; } = new(12);
    public Dictionary<Entity, ItemType> PickupHeldByCharacter { get; } = new(12);

    /// <summary>The checkpoint that each character has to reach next.</summary>
    public Dictionary<Entity, Entity> RaceCheckpoints { get; } = new(12);
    public GameMode CurrentGameMode { get; set; }

    /// <summary>Players are still coming, or the countdown runs.</summary>
    public bool IsBeforeStart { get; set; }

    /// <summary>Whom a developer is looking at.</summary>
    public Entity DebugEntity { get; set; }

    /// <summary>Where bots draw what they are heading for; null while nobody looks.</summary>
    public DebugLines? DebugLines { get; set; }

    public Dictionary<Entity, Input.Input> Inputs { get; } = new(12);
    public Dictionary<Entity, int> InputsPriority { get; } = new(12);

    /// <summary>The slot of its wheel that a character picks in this tick.</summary>
    public Dictionary<Entity, sbyte> Taunts { get; } = new(12);

    /// <summary>When each character last did anything, in seconds.</summary>
    public Dictionary<Entity, float> LastTimeInput { get; } = new(MaxLastInputs);

    /// <summary>Of several inputs for one tick the one with the highest priority counts, and of equal ones the last.</summary>
    public void SetInput(Entity character, in Input.Input input, int priority)
    {
        if (InputsPriority.TryGetValue(character, out var known) && priority < known)
            return;
        InputsPriority[character] = priority;
        Inputs[character] = input;
    }

    public Dictionary<Entity, Input.Input> GetInputs() => Inputs;

    public static bool IsZeroInput(in Input.Input input) => input.Direction == Vector2.Zero && input.Buttons == 0;

    /// <summary>Notes who does something in this tick.</summary>
    public void InputIsApplying()
    {
        foreach (var (character, input) in Inputs)
            if (!IsZeroInput(input))
                LastTimeInput[character] = Time;
    }

    /// <summary>Forgets what was so in the last tick.</summary>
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
        CharacterHoldPickup.Clear();
        PickupHeldByCharacter.Clear();
        Inputs.Clear();
        Taunts.Clear();
        InputsPriority.Clear();
        RaceCheckpoints.Clear();
        Pathfinder.Clear();
        if (LastTimeInput.Count >= MaxLastInputs)
            LastTimeInput.Clear();
    }
}
