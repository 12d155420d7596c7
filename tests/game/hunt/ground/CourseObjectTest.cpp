/*
 * Checks the curves that animals' courses are made of: single Bezier segments, a spline through
 * four points, and a CourseObject that joins child objects into segments. The course is built from
 * a JSON document and then asked for segments, the nearest one and its fixed zones.
 */
#include <gtest/gtest.h>

#include "engine/object/ObjectDocument.h"
#include "engine/object/World.h"
#include "hunt/ground/CourseObject.h"
#include "hunt/scenery/CatmullRomSpline.h"

using namespace archery;

TEST(Bezier3, RunsOnPastItsEnd) {
    Bezier3 line;
    line.Set({0, 0, 0}, {10, 0, 0});
    EXPECT_EQ(line.GetVec3(0.2f), Vec3(2, 0, 0));
    EXPECT_FLOAT_EQ(line.GetVec3(1.2f).x, 12);
    line.Set(true, {0, 0, 0}, {5, 0, 5}, {10, 0, 0});
    // At the middle the weights are 1/4, 1/2 and 1/4, so z is 5 / 2 = 2.5.
    EXPECT_EQ(line.GetVec3(0.5f), Vec3(5, 0, 2.5f));
    EXPECT_EQ(line.m_vResult, Vec3(5, 0, 2.5f));
}

TEST(CatmullRomSpline, LeadsThroughItsPoints) {
    const Vec3 a(0, 0, 0), b(1, 2, 0), c(3, 2, 1), d(4, 0, 0);
    EXPECT_EQ(CatmullRomSpline::PointOnCurve(a, b, c, d, 0), b);
    EXPECT_EQ(CatmullRomSpline::PointOnCurve(a, b, c, d, 1), c);
    // Halfway the curve is (9b + 9c - a - d) / 16, which gives x = (9 + 27 - 4) / 16 = 2.
    EXPECT_EQ(CatmullRomSpline::PointOnCurve(a, b, c, d, 0.5f), Vec3(2, 2.25f, 0.5625f));
}

TEST(CourseObject, JoinsItsPointsInTheOrderOfTheirNames) {
    World world;
    const ObjectDocument document(parseJson(R"--({"format": 1, "pos": [100, 0, 0], "components": [
        {"type": "CourseObject", "data": {"m_listCoursePos": ["#2", "#10", "#1 (3)"],
                                          "m_listFixCourseZone": [{"center": [5, 0, 0], "extents": [1, 1, 1]}]}}],
        "children": [{"name": "1 (3)", "pos": [0, 0, 0]},
                     {"name": "2", "pos": [20, 0, 0]},
                     {"name": "10", "pos": [10, 50, 0], "children": [{"name": "Control", "pos": [5, 0, 5]}]}]})--"),
                                  "Test");
    // The names sort as text: "1 (3)", "10", "2", whatever their order in the list. The child
    // Control of "10" bends the segment that starts there.
    SceneObject* root = document.build(nullptr);
    auto* course = root->getComponent<CourseObject>();
    ASSERT_EQ(course->ListCourse().size(), 2) << "also while the object is inactive";
    EXPECT_EQ(course->GetBezier(0)->m_vEnd, Vec3(110, 50, 0));
    EXPECT_FALSE(course->GetBezier(0)->m_IsCurve);
    EXPECT_EQ(course->GetBezier(1)->m_vCtrl, Vec3(115, 50, 5));
    EXPECT_EQ(course->GetBezier(1)->m_vEnd, Vec3(120, 0, 0));
    EXPECT_FALSE(course->GetBezier(2));
    EXPECT_FALSE(course->GetBezier(-1));

    int index;
    EXPECT_EQ(course->GetNearBezier3({111, 0, 0}, index)->m_vStart, Vec3(110, 50, 0)) << "height does not count";
    EXPECT_EQ(index, 1);
    // Distance is measured to the start of a segment: 105 is 5 away from both 100 and 110.
    course->GetNearBezier3({105, 0, 0}, index);
    EXPECT_EQ(index, 0) << "of two at the same distance the first";

    // The zone moves with the object, to x = 105, and its border belongs to it.
    EXPECT_TRUE(course->CheckFixCourse({106, 1, 1}));
    EXPECT_FALSE(course->CheckFixCourse({106, 1.1f, 1}));
    EXPECT_FALSE(course->CheckFixCourse({5, 0, 0}));

    CourseObject* lonely = SceneObject::create("lonely")->addComponent<CourseObject>();
    EXPECT_FALSE(lonely->GetNearBezier3({0, 0, 0}, index));
    EXPECT_EQ(index, -1);
}
