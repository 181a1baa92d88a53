/*
 * Does the type-specific work on columns that the storage knows only as Array. The first use of
 * TypeOf creates one description for a type, a BufferType or a ValueType, and the base constructor
 * registers it under the next free index. Archetypes and chunks then call it to make and grow
 * columns and to move values between rows; Start begins a row's value and End finishes it.
 * EntityRemap compiles code for each struct type that replaces the entities inside it, and both
 * Remap and the value stores of command buffers run that code.
 */
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Engine.Entities;

/// <summary>Tells the storage how to make, move, copy and clear the column of a component type.</summary>
public abstract class ComponentType
{
    /// <summary>
    /// Guards registration, since types can be used for the first time on several threads at once.
    /// </summary>
    static readonly Lock Gate = new();
    static ComponentType[] all = new ComponentType[512];
    static int count;

    public readonly Type Type;
    /// <summary>
    /// Given in the order of first use, so it can differ from run to run and must not be saved.
    /// </summary>
    public readonly int Index;
    public readonly bool IsEnableable;
    public readonly bool IsCleanup;

    protected ComponentType(Type type)
    {
        Type = type;
        IsEnableable = typeof(IEnableable).IsAssignableFrom(type);
        IsCleanup = typeof(ICleanup).IsAssignableFrom(type);
        lock (Gate)
        {
            if (count == all.Length)
                Array.Resize(ref all, count * 2);
            Index = count;
            all[count++] = this;
        }
    }

    public static int Count => count;

    public static ComponentType At(int index) => all[index];

    /// <summary>
    /// Reading the field runs the initializer of TypeOf, so this also registers a type that wasn't
    /// used before. The int serves only nameof and is never registered.
    /// </summary>
    public static ComponentType Of(Type type) =>
        (ComponentType)typeof(TypeOf<>).MakeGenericType(type).GetField(nameof(TypeOf<int>.Instance))!.GetValue(null)!;

    /// <summary>An entity's component as an object, for tools and logs.</summary>
    internal abstract object? Boxed(Array column, int row);
    internal abstract void SetBoxed(Array column, int row, object? value);

    internal abstract Array NewColumn(int capacity);
    internal abstract Array Grow(Array column, int capacity);

    /// <summary>Gives a new row its first value: a zeroed component or an empty buffer.</summary>
    internal abstract void Start(World world, Array column, int row);

    /// <summary>Moves a value to another row, and clears the old row.</summary>
    internal abstract void Move(Array from, int fromRow, Array to, int toRow);

    /// <summary>Copies a value to the row of another entity.</summary>
    internal abstract void Copy(Array from, int fromRow, Array to, int toRow);

    /// <summary>Gives an empty buffer room for <paramref name="count"/> elements. Does nothing for other
    /// components.</summary>
    internal virtual void Reserve(Array column, int row, int count) { }

    /// <summary>Clears a value that is no longer needed, and disposes what it holds.</summary>
    internal abstract void End(World world, Array column, int row);

    /// <summary>Replaces every entity that the value refers to by the one that <paramref name="map"/>
    /// returns.</summary>
    internal abstract void Remap(Array column, int row, Func<Entity, Entity> map);

    internal abstract ValueStore NewStore();

    public override string ToString() => Type.Name;
}

/// <summary>Holds the <see cref="ComponentType"/> of a component or buffer element type.</summary>
public static class TypeOf<T>
{
    /// <summary>
    /// The buffer test comes first, so a type with both interfaces is stored as a buffer. For a
    /// type with neither, the caller gets the exception wrapped in a TypeInitializationException.
    /// </summary>
    public static readonly ComponentType Instance =
        typeof(IBufferElement).IsAssignableFrom(typeof(T)) ? new BufferType<T>()
        : typeof(IComponent).IsAssignableFrom(typeof(T)) ? new ValueType<T>()
        : throw new InvalidOperationException($"{typeof(T).Name} is neither an IComponent nor an IBufferElement.");

    /// <summary>
    /// Has to stay below Instance, because static fields are initialized in the order of the text.
    /// </summary>
    public static readonly int Index = Instance.Index;
}

sealed class ValueType<T>() : ComponentType(typeof(T))
{
    readonly EntityRemap<T>? remap = EntityRemap.Build<T>();

    internal override object? Boxed(Array column, int row) => ((T[])column)[row];

    internal override void SetBoxed(Array column, int row, object? value) => ((T[])column)[row] = (T)value!;

    internal override Array NewColumn(int capacity) => new T[capacity];

    /// <summary>
    /// Resizing makes a new array, so the caller must store the result. Spans and refs taken from
    /// the old column no longer reach the stored values.
    /// </summary>
    internal override Array Grow(Array column, int capacity)
    {
        var items = (T[])column;
        Array.Resize(ref items, capacity);
        return items;
    }

    /// <summary>
    /// Unsafe.As doesn't check the type, so the caller must pass the column that belongs to this
    /// component type.
    /// </summary>
    internal override void Start(World world, Array column, int row) => Unsafe.As<T[]>(column)[row] = default!;

    internal override void Move(Array from, int fromRow, Array to, int toRow)
    {
        ref var source = ref Unsafe.As<T[]>(from)[fromRow];
        Unsafe.As<T[]>(to)[toRow] = source;
        // Clears the old row only where it would keep objects alive. Plain data may stay, as Start
        // overwrites it when the row is used again. Nothing is disposed, because the value lives
        // on in the new row.
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            source = default!;
    }

    internal override void Copy(Array from, int fromRow, Array to, int toRow)
    {
        // A class component is cloned if it can be; otherwise both entities share one object.
        // Structs are copied by assignment.
        var value = ((T[])from)[fromRow];
        ((T[])to)[toRow] = !typeof(T).IsValueType && value is ICloneable cloneable ? (T)cloneable.Clone() : value;
    }

    internal override void End(World world, Array column, int row)
    {
        ref var value = ref Unsafe.As<T[]>(column)[row];
        if (!typeof(T).IsValueType && value is IDisposable disposable)
            disposable.Dispose();
        if (RuntimeHelpers.IsReferenceOrContainsReferences<T>())
            value = default!;
    }

    internal override void Remap(Array column, int row, Func<Entity, Entity> map) =>
        remap?.Invoke(ref ((T[])column)[row], map);

    internal override ValueStore NewStore() => new ValueStore<T>(remap);
}

sealed class BufferType<T>() : ComponentType(typeof(T))
{
    readonly EntityRemap<T>? remap = EntityRemap.Build<T>();

    /// <summary>
    /// Returns a new array, so changing it doesn't change the entity's buffer.
    /// </summary>
    internal override object Boxed(Array column, int row) =>
        new DynamicBuffer<T>(((BufferData<T>[])column)[row]).Span.ToArray();

    internal override void SetBoxed(Array column, int row, object? value) =>
        new DynamicBuffer<T>(((BufferData<T>[])column)[row]).CopyFrom((T[])value!);

    /// <summary>
    /// The rows are null at first. Start, or a Move into the row, has to fill one before it is
    /// used.
    /// </summary>
    internal override Array NewColumn(int capacity) => new BufferData<T>[capacity];

    internal override Array Grow(Array column, int capacity)
    {
        var items = (BufferData<T>[])column;
        Array.Resize(ref items, capacity);
        return items;
    }

    /// <summary>
    /// A pooled buffer was cleared by End, so it starts empty like a new one.
    /// </summary>
    internal override void Start(World world, Array column, int row) =>
        Unsafe.As<BufferData<T>[]>(column)[row] = Pool(world).TryPop(out var free) ? free : new BufferData<T>();

    internal override void Move(Array from, int fromRow, Array to, int toRow)
    {
        ref var source = ref Unsafe.As<BufferData<T>[]>(from)[fromRow];
        Unsafe.As<BufferData<T>[]>(to)[toRow] = source;
        // Only one row may hold the data. If both did, two entities could share a buffer, and it
        // could enter the pool twice.
        source = null!;
    }

    internal override void Copy(Array from, int fromRow, Array to, int toRow)
    {
        var source = ((BufferData<T>[])from)[fromRow];
        var copy = new DynamicBuffer<T>(((BufferData<T>[])to)[toRow]);
        // The target row must have its own buffer already. Room is reserved for the source's whole
        // array, not just its elements: with 3 elements in an array of 8, the copy asks for 8.
        copy.Reserve(source.Items.Length);
        copy.CopyFrom(source.Items.AsSpan(0, source.Count));
    }

    internal override void Reserve(Array column, int row, int count) =>
        new DynamicBuffer<T>(((BufferData<T>[])column)[row]).Reserve(count);

    internal override void End(World world, Array column, int row)
    {
        ref var data = ref Unsafe.As<BufferData<T>[]>(column)[row];
        new DynamicBuffer<T>(data).Clear();
        // From here on another entity of this world can get the same data, so a DynamicBuffer kept
        // from before must not be used.
        Pool(world).Push(data);
        data = null!;
    }

    internal override void Remap(Array column, int row, Func<Entity, Entity> map)
    {
        if (remap == null)
            return;
        // Iterates by ref so that the entities are replaced in the buffer itself and not in
        // copies.
        foreach (ref var element in new DynamicBuffer<T>(((BufferData<T>[])column)[row]))
            remap(ref element, map);
    }

    internal override ValueStore NewStore() => new ValueStore<T>(remap);

    /// <summary>
    /// Each world has its own stack for an element type, made at first use.
    /// </summary>
    Stack<BufferData<T>> Pool(World world) =>
        (Stack<BufferData<T>>)(world.BufferPools[Index] ??= new Stack<BufferData<T>>());
}

delegate void EntityRemap<T>(ref T value, Func<Entity, Entity> map);

/// <summary>Finds the entities that a struct refers to, also in nested structs, and compiles the code that replaces
/// them.</summary>
static class EntityRemap
{
    /// <summary>
    /// Returns null for a class and for a struct without replaceable entities, and callers then
    /// skip the step. Entities inside class components therefore stay as they are.
    /// </summary>
    public static EntityRemap<T>? Build<T>()
    {
        if (!typeof(T).IsValueType)
            return null;
        // Passed by reference so that the assignments reach the caller's struct.
        var value = Expression.Parameter(typeof(T).MakeByRefType());
        var map = Expression.Parameter(typeof(Func<Entity, Entity>));
        var steps = new List<Expression>();
        Collect(value, typeof(T), map, steps);
        return steps.Count == 0
            ? null
            : Expression.Lambda<EntityRemap<T>>(Expression.Block(steps), value, map).Compile();
    }

    /// <summary>
    /// Adds one assignment for each entity field, and goes down into nested structs with the path
    /// so far as owner. SceneTag gives one step, value.SceneEntity = map(value.SceneEntity);
    /// TemplateRequest gives none.
    /// </summary>
    static void Collect(Expression owner, Type type, Expression map, List<Expression> steps)
    {
        foreach (var field in type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic))
        {
            // An entity in a readonly field is not replaced, so a component must keep its entities
            // in writable fields. References, primitives and enums are passed over too, so
            // entities in an array or list also stay unchanged.
            if (
                field.IsInitOnly
                || !field.FieldType.IsValueType
                || field.FieldType.IsPrimitive
                || field.FieldType.IsEnum
            )
                continue;
            var value = Expression.Field(owner, field);
            if (field.FieldType == typeof(Entity))
                steps.Add(Expression.Assign(value, Expression.Invoke(map, value)));
            else if (field.FieldType != type)
                Collect(value, field.FieldType, map, steps);
        }
    }
}
