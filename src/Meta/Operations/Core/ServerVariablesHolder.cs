/*
 * Keeps a dictionary of text variables that is replaced as a whole whenever the server's player
 * arrives, and edited entry by entry through SetVariable. SetVariable stores the value before it
 * raises OnSetVariable and dispatches the command for the server, so listeners already read the
 * new value. Update likewise raises HolderUpdate after the replacement. The bool and int methods
 * only convert text from the same dictionary.
 */
using System.Globalization;
using System.Reactive;
using Engine.Hosting;
using Engine.Reactive;
using Kestro.Mediator;
using Pexa.Meta.Network;
using Pexa.Meta.Platform;

namespace Pexa.Meta.Operations;

/// <summary>The client's copy of the variables that the server stores. A change is effective at once, and is sent to
/// the server as an offline request.</summary>
public sealed class ServerVariablesHolder : IServerVariablesHolder, IDisposable
{
    const int MAX_KEY_LEN = 4;
    const int MAX_VAL_LEN = 16;
    const string BOOL_TRUE = "1";
    const string BOOL_FALSE = "0";

    readonly ReactiveEvent<pexaDTO.SetVar> _onSetVariable = new();
    readonly ReactiveEvent<Unit> _update = new();
    readonly IMediator _mediator;
    readonly IDisposable _subscription;
    Dictionary<string, string> _variables = [];

    public ServerVariablesHolder(PexaNetworkChainObserver observer, IMediator mediator)
    {
        _mediator = mediator;
        _subscription = observer.PlayerReceived.Subscribe(player => Update(player.PrimaryPlayer.Vars));
    }

    public IObservable<pexaDTO.SetVar> OnSetVariable => _onSetVariable;
    public IObservable<Unit> HolderUpdate => _update;

    public void SetVariable(string name, string value)
    {
        // Both limits are inclusive: a name of 4 characters passes, while one of 5 is logged and
        // neither stored nor sent.
        if (name.Length > MAX_KEY_LEN || value.Length > MAX_VAL_LEN)
        {
            Log.Error(
                $"The variable {name} = {value} isn't set: a name has at most {MAX_KEY_LEN} characters, a value {MAX_VAL_LEN}."
            );
            return;
        }
        _variables[name] = value;
        var setVar = new pexaDTO.SetVar { Key = name, Val = value };
        _onSetVariable.Raise(setVar);
        _mediator.Dispatch(new StateCommand.SetServerVar(setVar)).Subscribe();
    }

    public void SetVariableBool(string name, bool value) => SetVariable(name, value ? BOOL_TRUE : BOOL_FALSE);

    public string GetVariable(string name, string defaultValue = "") =>
        _variables.GetValueOrDefault(name, defaultValue);

    public bool HasKey(string name) => _variables.ContainsKey(name);

    public bool GetVariableBool(string name)
    {
        var text = GetVariable(name);
        // Text other than "1" and "0" is logged and then read as false; unlike GetVariableInt,
        // this method doesn't throw.
        if (text is not (BOOL_TRUE or BOOL_FALSE))
            Log.Error($"The variable {name} is not bool: [{text}]");
        return text == BOOL_TRUE;
    }

    /// <summary>
    /// A missing variable counts as 0, but one that is set to text such as "1.5" throws.
    /// </summary>
    public int GetVariableInt(string name) =>
        int.TryParse(GetVariable(name, "0"), CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new InvalidOperationException($"The variable {name} is not int: [{GetVariable(name)}]");

    public void Update(IEnumerable<KeyValuePair<string, string>> vars)
    {
        // Copies the pairs, so a later SetVariable doesn't alter the caller's collection. A key
        // that occurs twice makes the constructor throw.
        _variables = new(vars);
        _update.Raise(Unit.Default);
    }

    public void Dispose()
    {
        _subscription.Dispose();
        _onSetVariable.Complete();
        _update.Complete();
    }
}
