namespace Pexa.Common.LocoStateMachine.Conditions;

// To add a condition, write what it measures:
//
//     public struct Grounded : IQuestion<Grounded, KinematicCharacterBody>
//     {
//         public static bool Answer(in KinematicCharacterBody body) => body.IsGrounded;
//     }
//
// and give it a row in ConditionTable. Most ask one component a question (IQuestion) or take a number from it
// (IMeasure). One that needs more is an ICondition: after its own name come the components that it reads; a list on the
// entity is a DynamicBuffer<Element>. Where the entity lacks one, the log says so and the condition is false. It
// changes nothing, keeps nothing and allocates nothing.

/// <summary>What the table holds of a condition, whatever it reads.</summary>
public interface ICondition
{
    static abstract bool Evaluate(in Row row, in ConditionValue value, in WorldContext world);
}

/// <summary>Holds one number of one component against the authored value.</summary>
public interface IMeasure<TSelf, T> : ICondition
    where TSelf : IMeasure<TSelf, T>
{
    static abstract float Measure(in T part);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T>(row) && value.Compare(TSelf.Measure(row.Part<T>()));
}

/// <summary>Asks one component a question, answered by yes or no.</summary>
public interface IQuestion<TSelf, T> : ICondition
    where TSelf : IQuestion<TSelf, T>
{
    static abstract bool Answer(in T part);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T>(row) && value.Compare(TSelf.Answer(row.Part<T>()));
}

public interface IQuestion<TSelf, T1, T2> : ICondition
    where TSelf : IQuestion<TSelf, T1, T2>
{
    static abstract bool Answer(in T1 t1, in T2 t2);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T1>(row) && Parts.Has<T2>(row) && value.Compare(TSelf.Answer(row.Part<T1>(), row.Part<T2>()));
}

public interface ICondition<TSelf> : ICondition
    where TSelf : ICondition<TSelf>
{
    static abstract bool Check(in ConditionValue value, in WorldContext world);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        TSelf.Check(value, world);
}

public interface ICondition<TSelf, T1> : ICondition
    where TSelf : ICondition<TSelf, T1>
{
    static abstract bool Check(in T1 t1, in ConditionValue value, in WorldContext world);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T1>(row) && TSelf.Check(row.Part<T1>(), value, world);
}

public interface ICondition<TSelf, T1, T2> : ICondition
    where TSelf : ICondition<TSelf, T1, T2>
{
    static abstract bool Check(in T1 t1, in T2 t2, in ConditionValue value, in WorldContext world);
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T1>(row) && Parts.Has<T2>(row) && TSelf.Check(row.Part<T1>(), row.Part<T2>(), value, world);
}

public interface ICondition<TSelf, T1, T2, T3, T4, T5, T6, T7> : ICondition
    where TSelf : ICondition<TSelf, T1, T2, T3, T4, T5, T6, T7>
{
    static abstract bool Check(
        in T1 t1,
        in T2 t2,
        in T3 t3,
        in T4 t4,
        in T5 t5,
        in T6 t6,
        in T7 t7,
        in ConditionValue value,
        in WorldContext world
    );
    static bool ICondition.Evaluate(in Row row, in ConditionValue value, in WorldContext world) =>
        Parts.Has<T1>(row)
        && Parts.Has<T2>(row)
        && Parts.Has<T3>(row)
        && Parts.Has<T4>(row)
        && Parts.Has<T5>(row)
        && Parts.Has<T6>(row)
        && Parts.Has<T7>(row)
        && TSelf.Check(
            row.Part<T1>(),
            row.Part<T2>(),
            row.Part<T3>(),
            row.Part<T4>(),
            row.Part<T5>(),
            row.Part<T6>(),
            row.Part<T7>(),
            value,
            world
        );
}
