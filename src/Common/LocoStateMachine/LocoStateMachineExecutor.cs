using System.Diagnostics;
using Pexa.Common.LocoStateMachine.Conditions;

namespace Pexa.Common.LocoStateMachine;

/// <summary>Runs the baked state machines of characters and level objects.</summary>
public static class LocoStateMachineExecutor
{
    static readonly CheckConditionDelegate?[] Conditions = ConditionTable.Build();
    static readonly ExecuteActionDelegate?[] Actions = ActionTable.Build();

    public static bool HasHandler(ConditionType code) =>
        (uint)code < (uint)Conditions.Length && Conditions[(int)code] != null;

    public static bool HasHandler(ActionMode code) => (uint)code < (uint)Actions.Length && Actions[(int)code] != null;

    /// <summary>Runs one tick of an entity's machine. It starts the machine if necessary, and takes at most one
    /// transition.</summary>
    public static void Tick(in Row row, in StateMachineContext context)
    {
        ref var machine = ref row.Get<LocoStateMachineComponent>();
        ref readonly var world = ref context.WorldContext;
        machine.StateOnPreviousTick = machine.CurrentState;
        if (!machine.EntryTimeInState.IsValid)
        {
            machine.CurrentState = machine.StateMachine.DefaultState;
            machine.EntryTimeInState = world.CurrentTick;
            InitializeSlots(row, machine.StateMachine);
            ExecuteActions(row, machine.GetCurrentState().Actions, PresetKey.PresetType.ForActionInState, 0, context);
        }

        var state = machine.GetCurrentState();
        var index = state.CheckTransition(row, row.Buffer<ContinuesLocoConditionData>(), world);
        if (index < 0)
            return;

        var transition = state.Transitions[index];
        if (transition.To == machine.CurrentState)
            machine.TransitionToTheSameState = true;
        ExecuteActions(row, transition.Actions, PresetKey.PresetType.ForActionInTransition, index, context);
        Log(context, machine.StateMachine, machine.CurrentState, transition.To, transition);
        machine.ToStateFromTransition(transition, world.CurrentTick);
        ExecuteActions(row, machine.GetCurrentState().Actions, PresetKey.PresetType.ForActionInState, 0, context);
    }

    /// <summary>Logs each change of state, in builds with PEXA_VERBOSE.</summary>
    [Conditional("PEXA_VERBOSE")]
    static void Log(
        in StateMachineContext context,
        LocoStateMachine machine,
        ushort from,
        ushort to,
        LocoTransition transition
    ) =>
        context.WorldContext.LargeLog(
            $"[LocoStateMachine] {context.TargetEntity} Switch from {machine.States[from].Name} to {machine.States[to].Name} {transition.Name}"
        );

    /// <summary>Resizes the entity's lists to fit the machine, unless this was done when the entity was
    /// created.</summary>
    static void InitializeSlots(in Row row, LocoStateMachine machine)
    {
        var timers = row.Buffer<TimerSlot>();
        var vars = row.Buffer<VarSlot>();
        var slots = row.Buffer<ViewLocoSlot>();
        if (timers.Exists && timers.Length != machine.TimersData.Length)
            timers.Initialize(machine);
        if (vars.Exists && vars.Length != machine.VarsData.Length)
            vars.Initialize(machine);
        if (slots.Exists)
            slots.Initialize(machine);
    }

    /// <summary>Checks a condition. One without a handler is false.</summary>
    public static bool CheckCondition(in Row row, ConditionType code, in ConditionValue value, in WorldContext world) =>
        (uint)code < (uint)Conditions.Length && Conditions[(int)code] is { } check && check(row, value, world);

    /// <summary>Runs an action. One without a handler does nothing.</summary>
    public static void ExecuteAction(in Row row, in PresetKey key, in StateMachineContext context)
    {
        if ((ulong)key.Mode < (ulong)Actions.Length)
            Actions[key.Mode]?.Invoke(row, key, context);
    }

    static void ExecuteActions(
        in Row row,
        ActionMode[] actions,
        PresetKey.PresetType type,
        int transition,
        in StateMachineContext context
    )
    {
        for (var i = 0; i < actions.Length; i++)
        {
            // An action may change the state. The presets must be those of the state in which the action runs.
            var state = row.Get<LocoStateMachineComponent>().CurrentState;
            ExecuteAction(row, new PresetKey(state, (long)actions[i], transition, type, i), context);
        }
    }
}
