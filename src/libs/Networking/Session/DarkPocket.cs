namespace Kestro.Networking;

public interface IDarkPocketState
{
    event Action? Entered;
    event Action? Exited;
    bool IsInside { get; }
}

/// <summary>Period in which client and server exchange no messages, for example during a fight. Parts of the client
/// enter and exit it by name; it lasts as long as one of them is inside.</summary>
public sealed class DarkPocket(bool strictCheck = true) : IDarkPocketState
{
    readonly List<string> _activeLayers = [];

    public event Action? Entered;
    public event Action? Exited;

    public bool IsInside => _activeLayers.Count > 0;

    /// <summary>Enters under a name. With strict checks, a name can't enter twice.</summary>
    public bool Enter(string name)
    {
        if (strictCheck && _activeLayers.Contains(name))
        {
            Log.Error($"[DarkPocket] already entered to '{name}'");
            return false;
        }
        Log.Info($"[DarkPocket] entering to '{name}'");
        _activeLayers.Add(name);
        if (_activeLayers.Count == 1)
            Entered.InvokeSafe();
        return true;
    }

    public bool Exit(string name)
    {
        Log.Info($"[DarkPocket] exiting from '{name}'");
        if (_activeLayers.Remove(name))
        {
            if (!IsInside)
                Exited.InvokeSafe();
            return true;
        }
        if (strictCheck)
            Log.Error($"[DarkPocket] exit failed, no state '{name}'");
        return false;
    }

    public override string ToString() =>
        $"{GetType()} IsInside='{IsInside}', ActiveLayers='{string.Join(", ", _activeLayers)}'";
}

/// <summary>Lets one part of the client enter and exit, but never enter twice.</summary>
public sealed class DarkPocketSingleEnter(DarkPocket darkPocket, string name)
{
    bool _isInside;

    public void Enter()
    {
        if (!_isInside)
            _isInside = darkPocket.Enter(name);
    }

    public void Exit()
    {
        if (!_isInside)
            return;
        _isInside = false;
        darkPocket.Exit(name);
    }
}

/// <summary>Stays in the dark pocket from its creation until it is disposed.</summary>
public sealed class DarkPocketAutoExit : IDisposable
{
    readonly DarkPocketSingleEnter _single;

    public DarkPocketAutoExit(DarkPocket darkPocket, string name)
    {
        _single = new(darkPocket, name);
        _single.Enter();
    }

    public void Dispose() => _single.Exit();
}
