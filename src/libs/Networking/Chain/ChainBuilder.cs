/*
 * Fixes the order in which a chain is put together: the subclass supplies the transitions, creates
 * the chain, and then sets its start state and its final states.
 */
using Kestro.Logs;

namespace Kestro.Networking;

/// <summary>Builds a chain. Subclasses define its states and transitions.</summary>
public abstract class ChainBuilder
{
    /// <summary>
    /// Doesn't check the result; a caller that wants this calls IsChainValid on the returned chain.
    /// Without a state factory, NetworkChain creates the states by reflection.
    /// </summary>
    public NetworkChain Build(Action disconnectDelegate, INetworkStateFactory? stateFactory, ILog networkLog)
    {
        var chain = CreateChain(disconnectDelegate, stateFactory, GetTransitionFactory(), networkLog);
        SetupInitialState(chain);
        SetupFinalState(chain);
        return chain;
    }

    protected abstract NetworkChain CreateChain(
        Action disconnectDelegate,
        INetworkStateFactory? stateFactory,
        ITransitionFactory transitionFactory,
        ILog networkLog
    );
    protected abstract void SetupInitialState(IChainSetup chain);
    protected abstract ITransitionFactory GetTransitionFactory();
    protected abstract void SetupFinalState(IChainSetup chain);
}
