using System.Numerics;
using Engine.Transforms;

namespace Engine.Scenes;

/// <summary>A thing of the picture or of the menus: a name, a place, children and the behaviours that make it do something.
/// It lives in a <see cref="SceneStage"/>; one without a stage is a template that only serves to be copied.</summary>
public sealed class SceneObject(string name)
{
    readonly List<SceneObject> children = [];
    readonly List<SceneBehaviour> behaviours = [];
    SceneStage? stage;
    bool active = true;

    public string Name { get; set; } = name;
    public int Layer { get; set; }

    /// <summary>The place within the parent.</summary>
    public LocalTransform Local = LocalTransform.Identity;

    public SceneObject? Parent { get; private set; }
    public IReadOnlyList<SceneObject> Children => children;
    public IReadOnlyList<SceneBehaviour> Behaviours => behaviours;
    public SceneStage? Stage => Parent == null ? stage : Parent.Stage;
    public bool IsDestroyed { get; private set; }

    /// <summary>The object's own switch. It only counts while all parents are on as well.</summary>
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

    /// <summary>Moves the object under another, or to the top of its stage. Its local place stays as it is.</summary>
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

    /// <summary>Looks through the children too, switched off or not.</summary>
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

    /// <summary>The first behaviour of a type, made when there is none.</summary>
    public T GetOrAdd<T>()
        where T : SceneBehaviour, new() => Get<T>() ?? Add<T>();

    /// <summary>The nearest behaviour of a type on the way up, the object itself first.</summary>
    public T? FindAbove<T>()
        where T : class
    {
        for (var at = this; at != null; at = at.Parent)
            if (at.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>All behaviours of a type here and below, in the order in which they are drawn.</summary>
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

    /// <summary>The place among its parent's children; what comes later is drawn over what comes before.</summary>
    public int SiblingIndex
    {
        get => Siblings?.IndexOf(this) ?? 0;
        set
        {
            if (Siblings is not { } all || SiblingIndex is var old && old == Math.Clamp(value, 0, all.Count - 1))
                return;
            all.RemoveAt(old);
            all.Insert(Math.Clamp(value, 0, all.Count), this);
            Parent?.TellChildrenChanged();
        }
    }

    List<SceneObject>? Siblings => Parent == null ? stage?.objects : Parent.children;

    void TellChildrenChanged()
    {
        if (IsDestroyed)
            return;
        for (var i = 0; i < behaviours.Count; i++)
            behaviours[i].OnChildrenChanged();
    }

    void TellParentChanged()
    {
        for (var i = 0; i < behaviours.Count; i++)
            behaviours[i].OnParentChanged();
        for (var i = 0; i < children.Count; i++)
            children[i].TellParentChanged();
    }

    /// <summary>A copy with all behaviours and children. What pointed within the original points within the copy.</summary>
    /// <param name="prepare">Gets the copy before anything on it wakes up.</param>
    public SceneObject Copy(SceneStage stage, SceneObject? parent = null, Action<SceneObject>? prepare = null)
    {
        var copy = CopyTemplate();
        prepare?.Invoke(copy);
        copy.Enter(parent, stage);
        return copy;
    }

    /// <summary>A copy without a stage, for other templates.</summary>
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

    /// <summary>Ends the object, its behaviours and its children at once.</summary>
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
            // One that takes its parent with it is still on its own way out.
            children.Remove(child);
        }
        foreach (var behaviour in behaviours.ToArray())
            behaviour.End();
        Leave();
    }

    /// <summary>In a template: puts one of a subclass in a behaviour's place, with its values.</summary>
    internal SceneBehaviour Replace(SceneBehaviour plain, Type subclass)
    {
        var heir = (SceneBehaviour)Activator.CreateInstance(subclass)!;
        heir.Object = this;
        heir.Enabled = plain.Enabled;
        SceneCopies.Fill(heir, plain, []);
        heir.OnCopied();
        behaviours[behaviours.IndexOf(plain)] = heir;
        return heir;
    }

    internal void Remove(SceneBehaviour behaviour) => behaviours.Remove(behaviour);

    internal void Enter(SceneObject? parent, SceneStage? stage)
    {
        Leave();
        Parent = parent;
        this.stage = parent == null ? stage : null;
        Siblings?.Add(this);
        TellParentChanged();
        parent?.TellChildrenChanged();
        Refresh();
        if (Stage is { } now)
            TakeTurns(now);
    }

    /// <summary>What was running elsewhere goes on here.</summary>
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
        old?.TellChildrenChanged();
    }

    void Refresh()
    {
        // Asked anew each time: any of them may switch the object.
        for (var i = 0; i < behaviours.Count; i++)
            behaviours[i].Refresh(IsActiveInStage);
        for (var i = 0; i < children.Count; i++)
            children[i].Refresh();
    }

    public override string ToString() => Name;
}
