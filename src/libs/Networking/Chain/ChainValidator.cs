/*
 * Walks the graph of states depth first from the start state, asking the given function for each
 * state's transition and following the targets it may choose. Validate judges the paths and
 * records the visited types, which IsChainValid then compares with the final states. An instance
 * serves one check, because the record isn't cleared.
 */
namespace Kestro.Networking;

/// <summary>Checks a chain of states: every path must end in an allowed final state, and every final state must be
/// reachable.</summary>
public sealed class ChainValidator(Func<Type, TransitionStrategy?> getTransitionAfterState)
{
    readonly List<Type> _visitedStates = [];

    public bool IsChainValid(Type startStateType, Type[] possibleFinalStates)
    {
        if (!Validate(startStateType, possibleFinalStates))
            return false;
        // With the final states A and B and the visited states Start and A, this finds B, and the
        // chain is invalid.
        if (Array.Find(possibleFinalStates, state => !_visitedStates.Contains(state)) is not { } missed)
            return true;
        Log.Error($"{missed} wasn't reached in this chain, visited:{string.Join(", ", _visitedStates)}");
        return false;
    }

    bool Validate(Type state, Type[] possibleFinalStates)
    {
        if (_visitedStates.Contains(state))
            return true; // already checked, or being checked, since chains may have cycles
        _visitedStates.Add(state);
        if (IsHelper(state))
            return true;
        var isFinal = possibleFinalStates.Contains(state);
        if (getTransitionAfterState(state) is not { } transition)
        {
            if (!isFinal)
                Log.Error(
                    $"Transition is null for {state} (is it missing a transition? or should it be in possibleFinalStates?)"
                );
            return isFinal;
        }
        var valid = true;
        foreach (var next in transition.GetPossibleTransitions())
        {
            // A transition that may restart or stall can end the chain at this state. If A may go
            // to B or to StallChainHelperState, A itself must be listed as final.
            if (IsHelper(next) && !isFinal)
            {
                Log.Error(
                    $"Transition says it can be final, but {state} is not listed as a final state\nTransition:{transition.GetType()}"
                );
                return false;
            }
            // Unlike &&, this still checks the remaining targets after a failure, so their
            // problems are logged in the same run.
            valid &= Validate(next, possibleFinalStates);
        }
        if (!valid)
            Log.Error($"State [{state}] doesn't have any transitions and is not listed in possibleFinalStates");
        return valid;
    }

    static bool IsHelper(Type state) =>
        state == typeof(RestartChainHelperState) || state == typeof(StallChainHelperState);
}
