/*
 * Describes how a send ended: Success carries the id of the envelope, Fail a reason that can also
 * be turned into an exception for a faulted task.
 */
namespace Kestro.Networking;

/// <summary>Tells whether a message without an answer could be sent.</summary>
public abstract record RequestResult
{
    public sealed record Success(int RequestId) : RequestResult
    {
        public static implicit operator Success(int requestId) => new(requestId);

        public override string ToString() => $"Success requestId={RequestId}";
    }

    public sealed record Fail(string Reason) : RequestResult
    {
        public static implicit operator Fail(string reason) => new(reason);

        /// <summary>
        /// Inside this record the name Exception means the nested class, so other exceptions must
        /// pass their message as text.
        /// </summary>
        public static implicit operator Fail(Exception error) => new(error.Message);

        public static implicit operator Exception(Fail fail) => fail.ToException();

        public Exception ToException() => new(this);

        public override string ToString() => $"Fail reason={Reason}";

        public sealed class Exception(string reason) : System.Exception(reason)
        {
            public Exception(Fail fail)
                : this(fail.Reason) { }
        }
    }
}
