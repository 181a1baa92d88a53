using System.Reflection;
using Engine.Entities;

namespace Engine.Netcode;

/// <summary>A type of message. It writes a message from an entity, and reads it into a new one.</summary>
public abstract class MessageType(Type type)
{
    public WordLayout Layout { get; } = new(type);
    public RpcAttribute Rules { get; } = type.GetCustomAttribute<RpcAttribute>()!;

    public static MessageType Of(Type type) =>
        (MessageType)Activator.CreateInstance(typeof(Typed<>).MakeGenericType(type))!;

    public abstract bool IsOn(World world, Entity entity);
    public abstract void Write(BitWriter writer, World world, Entity entity, IEntityNames names);

    /// <summary>Reads a message into a new entity. Returns null if it is too short or too long, or contains a text that
    /// doesn't fit.</summary>
    public abstract Entity Read(ref BitReader reader, World world, IEntityNames names);

    sealed class Typed<T>() : MessageType(typeof(T))
        where T : struct, IComponent
    {
        public override bool IsOn(World world, Entity entity) => world.Has<T>(entity);

        public override void Write(BitWriter writer, World world, Entity entity, IEntityNames names)
        {
            Span<int> words = stackalloc int[Layout.Words];
            Layout.Capture(world.Get<T>(entity), words, names);
            Layout.WritePlain(writer, words);
        }

        public override Entity Read(ref BitReader reader, World world, IEntityNames names)
        {
            Span<int> words = stackalloc int[Layout.Words];
            Layout.ReadPlain(ref reader, words);
            if (reader.HasFailed || reader.BitsLeft > 0)
                return Entity.Null;

            var message = default(T);
            Layout.Apply(words, ref message, names);
            return world.Create(message);
        }
    }
}
