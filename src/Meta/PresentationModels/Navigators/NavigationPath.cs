namespace Pexa.Meta.PresentationModels;

/// <summary>
/// The modules that the player has gone through, from the root to the current one. The first module added to an empty
/// path becomes the root.
/// </summary>
public sealed class NavigationPath : IDisposable
{
    readonly ReactiveProperty<int> _depth = new();
    readonly List<ModuleGetter> _path = [];
    ModuleGetter? _root;

    public IReadOnlyReactiveProperty<int> NavigationDepth => _depth;

    public ModuleGetter? GetPathModule(int index) => _path.ElementAtOrDefault(index);

    public ModuleGetter? GetPathModule() => _path.LastOrDefault();

    public ModuleGetter? GetPreviousPathModule() => GetPathModule(Math.Max(0, _path.Count - 2));

    public void AddModule(ModuleGetter intent)
    {
        if (GetPathModule() == intent)
            return;
        if (_path.Count == 0)
            _root = intent;
        _path.Add(intent);
        _depth.Value = _path.Count;
    }

    /// <summary>Removes the module and all that were opened after it.</summary>
    public void RemoveModule(ModuleGetter intent)
    {
        var index = _path.IndexOf(intent);
        if (index < 0)
            throw new ArgumentException("Node not found");
        _path.RemoveRange(index, _path.Count - index);
        _depth.Value = _path.Count;
    }

    public void SetRoot(ModuleGetter intent)
    {
        Clear();
        AddModule(intent);
    }

    /// <summary>Makes the path consist of the root and this module.</summary>
    public void SetClosestRelativeToRoot(ModuleGetter intent)
    {
        SetRoot(_root ?? intent);
        AddModule(intent);
    }

    /// <summary>Empties the path, but remembers the root for <see cref="SetClosestRelativeToRoot"/>.</summary>
    public void Clear()
    {
        _path.Clear();
        _depth.Value = 0;
    }

    public void Dispose() => _depth.Dispose();
}
