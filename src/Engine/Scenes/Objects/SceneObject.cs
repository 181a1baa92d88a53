using System.Numerics;
using Engine.Transforms;

namespace Engine.Scenes;

/// <summary>An object of the picture or of the menus, with a name, a transform, children, and behaviours that make it
/// do something. It is part of a <see cref="SceneStage"/>. An object without a stage is a template, which only serves
/// to be copied.</summary>
public sealed class SceneObject(string name)
{
    readonly List<SceneObject> children = [];
    readonly List<SceneBehaviour> behaviours = [];
    SceneStage? stage;
    bool active = true;

    public string Name { get; set; } = name;
    public int Layer { get; set; }

    /// <summary>The transform relative to the parent.</summary>
    public LocalTransform Local = LocalTransform.Identity;

    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<SceneBehaviour> Behaviours => behaviours;
    public SceneStage? Stage => Parent == null ? stage : Parent.Stage;
    public bool IsDestroyed { get; private set; }

    /// <summary>Whether the object itself is switched on. It is only active while all its parents are on too.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value)
                return;
            active = value;
            Refresh();
        }
    }

    public bool IsActiveInStage => active && !IsDestroyed && (Parent == null ? stage != null : Parent.IsActiveInStage);

    public LocalTransform World
    {
        get => Parent == null ? Local : Parent.World.Apply(Local);
        set
        {
            if (Parent == null)
                Local = value;
            else
            {
                var parent = Parent.World;
                Local = new LocalTransform(
                    parent.InverseTransformPoint(value.Position),
                    Quaternion.Inverse(parent.Rotation) * value.Rotation,
                    value.Scale / parent.Scale
                );
            }
        }
    }

    /// <summary>Moves the object below another, or to the top of its stage. Its local transform stays as it
    /// is.</summary>
    public void SetParent(SceneObject? parent)
    {
        for (var above = parent; above != null; above = above.Parent)
            if (above == this)
                throw new InvalidOperationException($"{Name} can't be placed under itself.");
        Enter(parent, Stage);
    }

    public T Add<T>()
        where T : SceneBehaviour, new() => (T)Add(new T());

    public SceneBehaviour Add(Type type) => Add((SceneBehaviour)Activator.CreateInstance(type)!);

    SceneBehaviour Add(SceneBehaviour behaviour)
    {
        behaviour.Object = this;
        behaviours.Add(behaviour);
        behaviour.Refresh(IsActiveInStage);
        return behaviour;
    }

    /// <summary>The first behaviour of a type, which may be an interface.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var behaviour in behaviours)
            if (behaviour is T found)
                return found;
        return null;
    }

    public SceneBehaviour? Get(Type type) => behaviours.Find(type.IsInstanceOfType);

    /// <summary>Finds a behaviour on this object or below it, switched on or off.</summary>
    public T? Find<T>()
        where T : class
    {
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.Find<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Returns the first behaviour of a type, and adds one if there is none.</summary>
    public T GetOrAdd<T>()
        where T : SceneBehaviour, new() => Get<T>() ?? Add<T>();

    /// <summary>Finds the nearest behaviour of a type on this object or those above it.</summary>
    public T? FindAbove<T>()
        where T : class
    {
        for (var current = this; current != null; current = current.Parent)
            if (current.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>Finds all behaviours of a type on this object and below it, in drawing order.</summary>
    public void FindAll<T>(List<T> found, bool inactiveToo = true)
        where T : class
    {
        if (!active && !inactiveToo)
            return;
        foreach (var behaviour in behaviours)
            if (behaviour is T match)
                found.Add(match);
        foreach (var child in children)
            child.FindAll(found, inactiveToo);
    }

    /// <summary>Index among the parent's children. Later ones are drawn over earlier ones.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } all)
                return;
            var old = SiblingIndex;
            if (old == Math.Clamp(value, 0, all.Count - 1))
                return;
            all.RemoveAt(old);
            all.Insert(Math.Clamp(value, 0, all.Count), this);
            Parent?.NotifyChildrenChanged();
        }
    }

    List<SceneObject>? Siblings => Parent == null ? stage?.objects : Parent.children;

    void NotifyChildrenChanged()
    {
        if (IsDestroyed)
            return;
        for (var i = 0; i < behaviours.Count; i++)
            behaviours[i].OnChildrenChanged();
    }

    void NotifyParentChanged()
    {
        for (var i = 0; i < behaviours.Count; i++)
            behaviours[i].OnParentChanged();
        for (var i = 0; i < children.Count; i++)
            children[i].NotifyParentChanged();
    }

    /// <summary>Copies the object with all its behaviours and children. References among them point to the
    /// copies.</summary>
    /// <param name="prepare">Called with the copy before anything on it is enabled.</param>
    public SceneObject Copy(SceneStage stage, SceneObject? parent = null, Action<SceneObject>? prepare = null)
    {
        var copy = CopyTemplate();
        prepare?.Invoke(copy);
        copy.Enter(parent, stage);
        return copy;
    }

    /// <summary>Makes a copy without a stage, as a part of another template.</summary>
    public SceneObject CopyTemplate()
    {
        var copies = new Dictionary<object, object>(ReferenceEqualityComparer.Instance);
        var copy = CopyTree(copies);
        foreach (var (original, made) in copies)
            if (made is SceneBehaviour behaviour)
                SceneCopies.Fill(behaviour, original, copies);
        foreach (var made in copies.Values)
            (made as SceneBehaviour)?.OnCopied();
        return copy;
    }

    SceneObject CopyTree(Dictionary<object, object> copies)
    {
        var copy = new SceneObject(Name)
        {
            Layer = Layer,
            Local = Local,
            active = active,
        };
        copies[this] = copy;
        foreach (var behaviour in behaviours)
        {
            var made = behaviour.CopyFor(copy);
            copies[behaviour] = made;
            copy.behaviours.Add(made);
        }
        foreach (var child in children)
        {
            var made = child.CopyTree(copies);
            made.Parent = copy;
            copy.children.Add(made);
        }
        return copy;
    }

    /// <summary>Destroys the object, its behaviours and its children at once.</summary>
    public void Destroy()
    {
        if (IsDestroyed)
            return;
        Active = false;
        IsDestroyed = true;
        while (children.Count > 0)
        {
            var child = children[^1];
            child.Destroy();
            // A child that destroys its parent at its own end is still in the list.
            children.Remove(child);
        }
        foreach (var behaviour in behaviours.ToArray())
            behaviour.End();
        Leave();
    }

    /// <summary>In a template, replaces a behaviour by one of a subclass, with the same values.</summary>
    internal SceneBehaviour Replace(SceneBehaviour original, Type subclass)
    {
        var replacement = (SceneBehaviour)Activator.CreateInstance(subclass)!;
        replacement.Object = this;
        replacement.Enabled = original.Enabled;
        SceneCopies.Fill(replacement, original, []);
        replacement.OnCopied();
        behaviours[behaviours.IndexOf(original)] = replacement;
        return replacement;
    }

    internal void Remove(SceneBehaviour behaviour) => behaviours.Remove(behaviour);

    internal void Enter(SceneObject? parent, SceneStage? stage)
    {
        Leave();
        Parent = parent;
        this.stage = parent == null ? stage : null;
        Siblings?.Add(this);
        NotifyParentChanged();
        parent?.NotifyChildrenChanged();
        Refresh();
        if (Stage is { } now)
            TakeTurns(now);
    }

    /// <summary>Adds the running behaviours of the object and those below to the frames of a new stage.</summary>
    void TakeTurns(SceneStage stage)
    {
        foreach (var behaviour in behaviours)
            if (behaviour.IsRunning)
                stage.GiveTurn(behaviour);
        foreach (var child in children)
            child.TakeTurns(stage);
    }

    void Leave()
    {
        var old = Parent;
        Siblings?.Remove(this);
        Parent = null;
        stage = null;
        old?.NotifyChildrenChanged();
    }

    void Refresh()
    {
        // The state is read anew each time, since any behaviour may switch the object on or off.
        for (var i = 0; i < behaviours.Count; i++)
            behaviours[i].Refresh(IsActiveInStage);
        for (var i = 0; i < children.Count; i++)
            children[i].Refresh();
    }

    public override string ToString() => Name;
}
